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
        if (isFromToday) return null;
        SendLetter(record);
        return RefreshSingleQuest(record, utcNow);
    }

    /// Whoever got their wish writes on the next day how the story went on.
    static void SendLetter(PlayerRecord record)
    {
        if (GetWishCameTrue(record)?.GetRow()?.SenderID is { Length: > 0 } visitor && CanWrite(record))
            record.FareInLetters.PutIntoInbox(record, visitor);
    }

    /// Nobody writes to a full inbox.
    public static bool CanWrite(PlayerRecord record) => !record.FareInLetters.IsInboxFull(record);

    /// That of tomorrow is settled today, since the box of this one shows what it brings.
    public static PlayerRecord.MissionData RefreshSingleQuest(PlayerRecord record, DateTime utcNow)
    {
        var order = OrderOf(record);
        if (record.wish is not null) order = [.. order[1..], order[0]];
        (record.wishMissionIndex, record.wishOrder) = (order[0], order);
        if (order.Count > 1) SettleFollowing(record, order);
        record.wishDay = Calendar.LocalDayOf(utcNow);
        record.LayOutPrizes([GetFollowing(record)?.rewardID ?? 0]);
        var id = MissionsFor(record)[record.wishMissionIndex];
        return record.wish = new()
        {
            UID = record.GenerateNextMissionUID(), ID = id, addedTicks = utcNow.Ticks,
            size = DataManager.I.GetMissionData(id) is not { } row ? 0
                : IsForLarge(record) ? Pace.GetSizeForDay(record, row, levelsOfRow: 5.7, levels: 4)
                : Pace.GetSizeForDay(record, row, levelsOfRow: 2.9, levels: 3),
        };
    }

    /// The wish stays for its day, and longer when its reward still waits.
    public static long GetEndTicks(PlayerRecord.MissionData wish) =>
        Calendar.GetLocalTomorrowMidnightTime(GameTimeManager.ToLocal(GameTimeManager.At(wish.addedTicks))).Ticks;

    static bool IsForLarge(PlayerRecord record) => record.GetPace() >= Constants.singleQuestLargeWinCount;
    static int[] MissionsFor(PlayerRecord record) => IsForLarge(record) ? Constants.singleQuestLargeMissionList : Constants.singleQuestMissionList;

    static ConstData Constants => ConstDataManager.I.Data;

    /// The place of today's wish in the list, then that of tomorrow's, and then all others, first those that were longest ago.
    static List<int> OrderOf(PlayerRecord record)
    {
        var count = MissionsFor(record).Length;
        var today = (int)((uint)record.wishMissionIndex % count);
        var order = record.wishOrder.Count == count && record.wishOrder.Order().SequenceEqual(Enumerable.Range(0, count))
            ? record.wishOrder : [.. Enumerable.Range(today, count).Select(place => place % count)];
        return [today, .. order.Where(place => place != today)];
    }

    /// A wish comes again no sooner, as long as there are others.
    const int DaysBetween = 10;

    /// Of those, what nobody else asks for, and of that what was longest ago. The other events get further until tomorrow.
    static void SettleFollowing(PlayerRecord record, List<int> order)
    {
        var asked = MissionRules.GetKindsAskedFor(record, typeof(WishEvent), ahead: 3);
        var kinds = order.ConvertAll(place => DataManager.I.GetMissionData(MissionsFor(record)[place])?.missionTypeID ?? 0);
        var next = Enumerable.Range(1, order.Count - 1).MinBy(i => kinds.LastIndexOf(kinds[i]) is var last
            ? (kinds[i] == kinds[0], order.Count + 1 - last < DaysBetween, asked.Contains(kinds[i]), last) : default);
        order.Insert(1, order.PopAt(next));
    }

    /// The wish of tomorrow.
    public static MissionData? GetFollowing(PlayerRecord record) =>
        DataManager.I.GetMissionData(MissionsFor(record)[OrderOf(record).ElementAtOrDefault(1)]);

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

    /// Whoever was given what they wished for stays at the fair until the next wish comes. Nobody has wished for the one that is spent from the
    /// beginning.
    public static PlayerRecord.MissionData? GetWishCameTrue(PlayerRecord record) => record.IsOpenContents(ContentsOpenType.SingleQuest)
        && record.wish is { isRewarded: true, addedTicks: > 0 } wish && wish.GetRow() is not null ? wish : null;

    /// Nothing was done for it yet.
    public static bool IsPureSingleQuestState(this PlayerView player) => player.Wish is { isRewarded: false, progress: 0 };
}
