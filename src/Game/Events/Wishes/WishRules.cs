namespace Fernwick;

/// A wish for each day.
public static class WishRules
{
    /// None as long as the old wish stays: for its day, and then until its reward was taken.
    public static PlayerRecord.MissionData? CheckRefreshSingleQuest(PlayerRecord record, DateTime utcNow)
    {
        if (record.wish is not { UID: not 0 } wish || wish.GetRow() is null)
            return RefreshSingleQuest(record, utcNow);
        if (!record.IsOpenContents(ContentsOpenType.SingleQuest) || !wish.isRewarded && wish.IsAchieved()) return null;
        var day = record.wishDay > 0 ? record.wishDay : Calendar.LocalDayOf(GameTimeManager.At(wish.addedTicks));
        var isFromToday = wish.addedTicks > 0 && day >= Calendar.LocalDayOf(utcNow);
        return isFromToday ? null : RefreshSingleQuest(record, utcNow);
    }

    /// The next of the list, and after the last the first.
    public static PlayerRecord.MissionData RefreshSingleQuest(PlayerRecord record, DateTime utcNow)
    {
        record.wishMissionIndex = record.wish is null ? 0 : FollowingIndex(record);
        record.wishDay = Calendar.LocalDayOf(utcNow);
        // The box of this one shows it already.
        record.LayOutPrizes([GetFollowing(record)?.rewardID ?? 0]);
        var id = MissionsFor(record)[record.wishMissionIndex];
        return record.wish = new()
        {
            UID = record.GenerateNextMissionUID(), ID = id, addedTicks = utcNow.Ticks,
            size = DataManager.I.GetMissionData(id) is not { } row ? 0
                : IsForLarge(record) ? Pace.GetSizeForDay(record, row, levelsOfRow: 5.7, levels: 4)
                : Pace.GetSizeForDay(record, row, levelsOfRow: 3.3, levels: 3),
        };
    }

    /// The wish stays for its day, and longer when its reward still waits.
    public static long GetEndTicks(PlayerRecord.MissionData wish) =>
        Calendar.GetLocalTomorrowMidnightTime(GameTimeManager.ToLocal(GameTimeManager.At(wish.addedTicks))).Ticks;

    static bool IsForLarge(PlayerRecord record) => record.GetPace() >= Constants.singleQuestLargeWinCount;
    static int[] MissionsFor(PlayerRecord record) => IsForLarge(record) ? Constants.singleQuestLargeMissionList : Constants.singleQuestMissionList;

    static ConstData Constants => ConstDataManager.I.Data;

    static int FollowingIndex(PlayerRecord record) => (int)((uint)(record.wishMissionIndex + 1) % MissionsFor(record).Length);

    /// The wish of tomorrow.
    public static MissionData? GetFollowing(PlayerRecord record) => DataManager.I.GetMissionData(MissionsFor(record)[FollowingIndex(record)]);

    /// The player knows what is wanted.
    public static void NoteIntroduced(this PlayerRecord.MissionData wish)
    {
        if (!Global.Notes!.ShowRefreshSingleQuest(wish.UID)) return;
        WishLogs.SendSingleQuestLog(wish, ContentProgressType.Start);
        Global.ChangeNotes(static notes => notes.ResetShowRefreshSingleQuest());
    }

    /// As long as its prize is still to be had.
    public static PlayerRecord.MissionData? GetOpenWish(this PlayerView player) => player.IsOpenContents(ContentsOpenType.SingleQuest)
        && !player.IsAbusingState() && player.Wish is { isRewarded: false } wish ? wish : null;

    /// Nothing was done for it yet.
    public static bool IsPureSingleQuestState(this PlayerView player) => player.Wish is { isRewarded: false, progress: 0 };
}
