namespace Fernwick;

/// What each new day brings to the island that is being built. It waits beside the board, and as long as it does, no other comes.
public sealed class IslandGiftEvent : AFairEvent
{
    public override void OnTimePassed(PlayerRecord record, FairMoment moment) => IslandGift.CheckBring(record, moment.Now);

    public override void OnClockPutRight(PlayerRecord record, ClockPutRight clock) =>
        record.islandGiftDay = PlayerRecord.BringBackDays(record.islandGiftDays, record.islandGiftDay, clock.DayBefore + 1, 1);
}

public static class IslandGift
{
    /// A new player, and the day on which the island opens, have enough that is new.
    public static void CheckBring(PlayerRecord record, DateTime utcNow)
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
        // What comes back by itself ends at a limit: a night shall bring something to savers, too.
        waiting.AddMergeElementRewardData(Asset.Get<BoardConstants>("Misc/BoardConstants").mergeMorningElementID);
    }

    /// For who comes back on the same day and finds nothing new: of the next morning's presents one may lie there already.
    public static bool CanComeEarly(PlayerRecord record, DateTime utcNow) => !record.hasIslandGiftEarly && !record.IsAbusingState()
        && record.islandGiftDay == Calendar.LocalDayOf(utcNow) && record.IsOpenContents(ContentsOpenType.Merge)
        && DataManager.I.GetEpisodeData(record.mergeData.currentEpisodeID) is not null && !Episodes.CheckComplete(record.mergeData)
        && record.mergeData.mergeElementRewardInventoryData.GetFirstMergeElementRewardData() is null && Choose(record) != 0;

    public static void BringEarly(PlayerRecord record)
    {
        record.hasIslandGiftEarly = true;
        record.mergeData.mergeElementRewardInventoryData.AddMergeElementRewardData(Choose(record));
    }

    /// A piece of the puzzle, or what the first building of the island leaves when it stands.
    static int Choose(PlayerRecord record)
    {
        if (MergeRules.CountMissingPieces(record) > 0) return MergeRules.PuzzleElementID;
        var episodeID = record.mergeData.currentEpisodeID;
        var site = Global.MergeHost.MergeChains.GetGoals(episodeID)[0].lockedGoalElementID;
        return DataManager.I.GetMergeGoalRewardData(episodeID, site)?.GetRandomGenerateElementID() ?? 0;
    }

    /// What waits beside the board; 0 for nothing.
    public static int GetWaitingIslandGift(this PlayerView player) =>
        player.MergeData?.mergeElementRewardInventoryData.GetFirstMergeElementRewardData()?.ID ?? 0;
}

public sealed partial class PlayerRecord
{
    /// A day of the player's own calendar.
    [Field(2108)] public int islandGiftDay;

    /// When the last ones came, the latest at the end.
    [Field(2109)] public List<int> islandGiftDays = [];

    /// One of the next day's presents has come on the evening before.
    [Field(2119)] public bool hasIslandGiftEarly;
}

public sealed partial class PlayerView
{
    public int IslandGiftDay => Record.islandGiftDay;
}

public sealed partial class PlayerNotes
{
    /// The day whose present has come onto the lawn.
    public int unpackedIslandGiftDay;
}
