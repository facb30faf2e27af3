namespace Fernwick;

/// What the player is told when this start found the saves damaged, or written by a newer game.
static class DamagedSave
{
    /// From what the game goes on, what is missing, and where the damaged file lies.
    public static string Describe(StoreRepair repair, PlayerRecord? now)
    {
        if (repair.LacksEnd) return Text("save_lost.end", now?.level ?? 1);
        var before = repair.FindTexts(LocalSaveManager.Key.SERVERUSERDATA).Select(ReadLevel).Append(0).Max();
        var told = (now, repair.CopyTime) switch
        {
            (null, _) => Text("save_lost.desc_anew"),
            (_, null) => Text("save_lost.parts", now.level),
            (_, { } copied) when before > now.level => Text("save_lost.copy_earlier", AgeOf(copied), now.level, before),
            (_, { } copied) => Text("save_lost.copy", AgeOf(copied), now.level),
        };
        return repair.DamagedFile is { } file ? $"{told}\n\n{Text("save_lost.file", file)}" : told;
    }

    static string AgeOf(DateTime copied) => Formats.GetRemainingTimeFormatInDoubleScore((DateTime.UtcNow - copied).Ticks);

    /// As far as the damaged record can be read; 0 when that is nowhere.
    static int ReadLevel(string text) => Json.Salvage<PlayerRecord>(text, null, [])?.level ?? 0;

    /// The version that has written things into the player's record which this one would drop; none if it keeps all.
    public static string? FindNewerVersion(string userID)
    {
        var key = RecordKeeper.MakeKey(userID);
        if (!Version.TryParse(RecordKeeper.I.LoadRecord(key)?.currentVersion, out var version)) return null;
        if (version <= Version.Parse(GameBuild.ApplicationVersion)) return null;
        return Json.IsKnown<PlayerRecord>(LocalSaveManager.I.GetString(key)) ? null : $"{version}";
    }

    static string Text(string id, params ReadOnlySpan<object?> values) => StringDataManager.I.GetString(id, values);
}
