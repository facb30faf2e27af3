namespace Fernwick;

public sealed partial class ServerUserInfo
{
    /// Takes over all that the record says. A screen may hold on to the balances, the contests, the chain of missions, the custom
    /// rewards, and the lists of plays, offers and open contents: they stay the same objects.
    public void SetInfo(ServerUserData record)
    {
        var (plays, offers, openContents, bingo) = (userPlayInfoList, StepUpInfoList, openContentsInfoList, BingoMissionInfo);
        SingleQuest = null;
        CloudType.Fill(this, record);
        userPlayInfoList = Refill(plays, userPlayInfoList);
        StepUpInfoList = Refill(offers, StepUpInfoList);
        openContentsInfoList = Refill(openContents, openContentsInfoList);
        BingoMissionInfo ??= bingo;

        TimeBasedItemInfoList = [];
        foreach (var item in record.timeBasedDataList ?? []) SetTimeBasedItemInfo(item.itemType, item.tick);
        for (var i = 0; i < ContentEventInfoList.Count; i++)
        {
            ContentEventInfoList[i].ID = record.contentEventDataList[i].GetID();
            ContentEventInfoList[i].prevMissionInfo ??= new();
        }
        multiPlayInfo?.TidyCompetitors();
        MergeInfo = record.mergeData?.Clone();
        SetPuzzles(record);
    }

    static List<T> Refill<T>(List<T> kept, List<T> items)
    {
        kept.Clear();
        kept.AddRange(items);
        return kept;
    }

    /// A record with what the screens know. Bought items and opened contents are left out, and so is what only protocols need.
    public ServerUserData ToServerUserData()
    {
        var record = new ServerUserData();
        CloudType.Fill(record, this);
        record.purchasedShopItemDataList = null;
        record.openContentsDataList = [];
        foreach (var item in TimeBasedItemInfoList) record.SetTimeBasedData(item.timeBasedItemType, item.tick);
        record.mergeData = MergeInfo?.Clone()!;
        record.episodePuzzleDataList = [.. EpisodePuzzleInfoList.Where(puzzle => !IsPuzzleCompleteWithFinalReward(puzzle.episodeID)).Select(puzzle => puzzle.Clone())];
        return record;
    }

    /// A picture of this moment, to compare with what comes after.
    public ServerUserInfo Clone()
    {
        var copy = new ServerUserInfo();
        copy.SetInfo(ToServerUserData());
        return copy;
    }
}
