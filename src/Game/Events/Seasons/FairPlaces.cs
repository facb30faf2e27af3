namespace Fernwick;

/// <summary>Places at the fair for finished pictures, decorations and small things.
/// The player chooses what stands there; new things take free places.</summary>
public static class FairPlaces
{
    /// <summary>Returns what is shown at each place, or null for a free one. Finished things without a place take a free one. Each small thing has a
    /// place of its own. Decorations rest in the gallery after their season, unless the player has put them up.</summary>
    public static ContentsEventData?[] FindAtFair(PlayerRecord record, KeepsakeKind kind)
    {
        if (kind == KeepsakeKind.Small)
            return [.. DataManager.I.GetAllContentEventDatas().Where(static row => row.IsSmall)
                .Select(row => SeasonRules.IsFinished(record, row) && record.GetPlaceAtFair(row) >= 0 ? row : null)];
        var places = new ContentsEventData?[kind == KeepsakeKind.Picture ? 4 : 3];
        var whole = SeasonRules.FindWhole(record, kind).DistinctBy(static row => row.folder)
            .Where(row => record.IsChosenForFair(row) || IsInSeason(row, GameTimeManager.UtcNow)).ToLookup(record.GetPlaceAtFair);
        for (var i = 0; i < places.Length; i++) places[i] = whole[i + 1].FirstOrDefault();
        foreach (var row in whole[0])
            if (Array.IndexOf(places, null) is >= 0 and var free) places[free] = row;
        return places;
    }

    /// <summary>False for a decoration once a decoration of another season has begun.</summary>
    static bool IsInSeason(ContentsEventData row, DateTime utcNow) => row.Kind != KeepsakeKind.Decoration
        || DataManager.I.GetAllContentEventDatas().Where(other => other.Kind == KeepsakeKind.Decoration && other.HasBegun(utcNow))
            .MaxBy(static other => other.GetStartTicksInUtc()) is not { } latest || latest.seasonType == row.seasonType;

    /// <summary>Notes the places of all things that the fair shows now.
    /// Called before one of them changes, so that the others stay where they are.</summary>
    public static void KeepPlaces(PlayerRecord record)
    {
        foreach (var kind in Enum.GetValues<KeepsakeKind>())
            foreach (var (place, row) in FindAtFair(record, kind).Index())
                if (row is not null) record.SetPlaceAtFair(row, place + 1);
    }

    /// <summary>Puts something up in place of another, or at a free place if `insteadOfID` is 0.</summary>
    public static void PutUp(PlayerRecord record, ContentsEventData row, int insteadOfID, bool isChosen = false)
    {
        KeepPlaces(record);
        var shown = FindAtFair(record, row.Kind);
        var place = Array.FindIndex(shown, old => (old?.ID ?? 0) == insteadOfID);
        if (place < 0) return;
        if (shown[place] is { } old) record.SetPlaceAtFair(old, -1);
        record.SetPlaceAtFair(row, place + 1, isChosen);
    }

    /// <summary>Removes something from the fair. Its place stays free for the next new thing,
    /// so all others without a place stay in the gallery.</summary>
    public static void PutAway(PlayerRecord record, ContentsEventData row)
    {
        KeepPlaces(record);
        record.SetPlaceAtFair(row, -1);
        foreach (var other in SeasonRules.FindWhole(record, row.Kind))
            if (record.GetPlaceAtFair(other) == 0) record.SetPlaceAtFair(other, -1);
    }

    /// <summary>Puts up something that is just finished: at a free place, or in place of what has been there longest. Things with a golden frame are
    /// replaced last. Things that the player has put up are never replaced: if all places have such things, the new thing stays in the gallery. A
    /// decoration that coins finish after its season counts as put up by the player.</summary>
    public static void PutUpFinished(PlayerRecord record, ContentsEventData row)
    {
        var shown = FindAtFair(record, row.Kind);
        if (shown.Any(row.IsSameAs)) return;
        var leaving = Array.FindAll(shown, old => old is null || !record.IsChosenForFair(old));
        if (leaving.Length == 0) record.SetPlaceAtFair(row, -1);
        else PutUp(record, row, leaving.MinBy(old => old is null ? (false, -1) : (record.HasGoldenFrame(old), record.GetTurnAtFair(old)))?.ID ?? 0,
            isChosen: !IsInSeason(row, GameTimeManager.UtcNow));
    }
}
