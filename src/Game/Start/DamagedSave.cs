namespace Fernwick;

/// <summary>Finds out what to tell the player if the saves are damaged or come from a newer version of the game.</summary>
static class DamagedSave
{
    /// <summary>Returns the message about damaged saves: which copy the game uses, what is missing, and where the damaged file is.</summary>
    public static string Describe(StoreRepair repair, string userID)
    {
        var key = RecordKeeper.MakeKey(userID);
        var now = RecordKeeper.I.LoadRecord(key);
        if (repair.LacksEnd) return Text("save_lost.end", now?.level ?? 1);
        var before = repair.FindTexts(key).Select(ReadLevel).Append(0).Max();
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

    /// <summary>Returns the player's level, or 0 if the damaged record doesn't tell it.</summary>
    static int ReadLevel(string text) => Json.Salvage<PlayerRecord>(text, null, [])?.level ?? 0;

    /// <summary>Returns the version that wrote the player's record, if it is newer and this version would lose some
    /// of the record; otherwise null.</summary>
    public static string? FindNewerVersion(string userID)
    {
        var key = RecordKeeper.MakeKey(userID);
        if (!Version.TryParse(RecordKeeper.I.LoadRecord(key)?.currentVersion, out var version)) return null;
        if (version <= Version.Parse(GameBuild.ApplicationVersion)) return null;
        return Json.IsKnown<PlayerRecord>(LocalSaveManager.I.GetString(key)) ? null : $"{version}";
    }

    static string Text(string id, params ReadOnlySpan<object?> values) => StringDataManager.I.GetString(id, values);
}
