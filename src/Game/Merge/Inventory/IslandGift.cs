namespace Fernwick;

public static class IslandGift
{
    /// <summary>Brings the presents of a new day. The day on which the merge board opens for the first time brings none.</summary>
    public static void BringForNewDay(PlayerRecord record, DateTime utcNow)
    {
        var today = Calendar.LocalDayOf(utcNow);
        if (record.islandGiftDay >= today || record.IsAbusingState()) return;
        if (record.mergeData.currentEpisodeID == 0 || !record.IsOpenContents(ContentsOpenType.Merge)) record.islandGiftDay = today;
        else if (DataManager.I.GetEpisodeData(record.mergeData.currentEpisodeID) is not null && !Episodes.CheckComplete(record.mergeData))
            Bring(record, today);
    }

    static void Bring(PlayerRecord record, int today)
    {
        record.islandGiftDay = today;
        PlayerRecord.NoteDay(record.islandGiftDays, today);
        var waiting = record.mergeData.mergeElementRewardInventoryData;
        var hasComeEarly = record.hasIslandGiftEarly;
        record.hasIslandGiftEarly = false;
        if (!hasComeEarly)
        {
            if (waiting.GetFirstMergeElementRewardData() is not null) return;
            if (Choose(record) is not 0 and var elementID) waiting.AddMergeElementRewardData(elementID);
        }
        // Add a present with energy in any case. Energy refills only up to a limit, so players who save it would get nothing overnight.
        waiting.AddMergeElementRewardData(Asset.Get<BoardConstants>("Misc/BoardConstants").mergeMorningElementID);
    }

    /// <summary>True if one of tomorrow's presents can come today: the game brings it to a player who returns and would find nothing new.</summary>
    public static bool CanComeEarly(PlayerRecord record, DateTime utcNow) => !record.hasIslandGiftEarly && !record.IsAbusingState()
        && record.islandGiftDay == Calendar.LocalDayOf(utcNow) && record.IsOpenContents(ContentsOpenType.Merge)
        && DataManager.I.GetEpisodeData(record.mergeData.currentEpisodeID) is not null && !Episodes.CheckComplete(record.mergeData)
        && record.mergeData.mergeElementRewardInventoryData.GetFirstMergeElementRewardData() is null && Choose(record) != 0;

    public static void BringEarly(PlayerRecord record)
    {
        record.hasIslandGiftEarly = true;
        record.mergeData.mergeElementRewardInventoryData.AddMergeElementRewardData(Choose(record));
    }

    /// <summary>Returns the ID of a puzzle piece. If no piece is missing, returns the present that the first building of the island leaves.</summary>
    static int Choose(PlayerRecord record)
    {
        if (MergeRules.CountMissingPieces(record) > 0) return MergeRules.PuzzleElementID;
        var episodeID = record.mergeData.currentEpisodeID;
        var site = Global.MergeHost.MergeChains.GetGoals(episodeID)[0].lockedGoalElementID;
        return DataManager.I.GetMergeGoalRewardData(episodeID, site)?.GetRandomGenerateElementID() ?? 0;
    }

    /// <summary>Returns the first element that waits beside the board, or 0.</summary>
    public static int GetWaitingIslandGift(this PlayerView player) =>
        player.MergeData?.mergeElementRewardInventoryData.GetFirstMergeElementRewardData()?.ID ?? 0;
}

public sealed partial class PlayerRecord
{
    /// <summary>Last day that has brought presents, in the player's calendar.</summary>
    [Field(2108)] public int islandGiftDay;

    /// <summary>The last days that have brought presents, the latest at the end.</summary>
    [Field(2109)] public List<int> islandGiftDays = [];

    /// <summary>True if one of tomorrow's presents has already come.</summary>
    [Field(2119)] public bool hasIslandGiftEarly;
}

public sealed partial class PlayerView
{
    public int IslandGiftDay => Record.islandGiftDay;
}

public sealed partial class PlayerNotes
{
    /// <summary>Last day whose presents were put onto the board.</summary>
    public int unpackedIslandGiftDay;
}
