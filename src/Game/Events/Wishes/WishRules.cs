namespace Fernwick;

/// <summary>Rules for the wish of the day.</summary>
public static class WishRules
{
    /// <summary>Makes a new wish if it is time, and returns it. Returns null while the old one stays:
    /// on its day, and later while its reward waits.</summary>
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

    /// <summary>Puts a letter into the inbox from the visitor whose wish came true. It tells how the story went on.</summary>
    static void SendLetter(PlayerRecord record)
    {
        if (GetWishCameTrue(record)?.GetRow()?.SenderID is { Length: > 0 } visitor && CanWrite(record))
            record.FareInLetters.PutIntoInbox(record, visitor);
    }

    /// <summary>Letters only come if the inbox has room.</summary>
    public static bool CanWrite(PlayerRecord record) => !record.FareInLetters.IsInboxFull(record);

    /// <summary>Makes the wish of this day, and also chooses tomorrow's, because this one already shows the next reward.</summary>
    public static PlayerRecord.MissionData RefreshSingleQuest(PlayerRecord record, DateTime utcNow)
    {
        var order = OrderOf(record);
        if (record.wish is not null) order = [.. order[1..], order[0]];
        (record.wishMissionIndex, record.wishOrder) = (order[0], order);
        if (order.Count > 1) ChooseFollowing(record, order);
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

    /// <summary>Returns the midnight after the wish came, in UTC ticks. If its reward waits, the wish stays longer.</summary>
    public static long GetEndTicks(PlayerRecord.MissionData wish) =>
        Calendar.GetLocalTomorrowMidnightTime(GameTimeManager.ToLocal(GameTimeManager.At(wish.addedTicks))).Ticks;

    static bool IsForLarge(PlayerRecord record) => record.GetPace() >= Constants.singleQuestLargeWinCount;
    static int[] MissionsFor(PlayerRecord record) => IsForLarge(record) ? Constants.singleQuestLargeMissionList : Constants.singleQuestMissionList;

    static ConstData Constants => ConstDataManager.I.Data;

    /// <summary>Returns the indexes of all wishes in their list: today's, tomorrow's, and then the others, with the oldest first.</summary>
    static List<int> OrderOf(PlayerRecord record)
    {
        var count = MissionsFor(record).Length;
        var today = (int)((uint)record.wishMissionIndex % count);
        var order = record.wishOrder.Count == count && record.wishOrder.Order().SequenceEqual(Enumerable.Range(0, count))
            ? record.wishOrder : [.. Enumerable.Range(today, count).Select(place => place % count)];
        return [today, .. order.Where(place => place != today)];
    }

    /// <summary>Days before a wish comes again, as long as there are others.</summary>
    const int DaysBetween = 10;

    /// <summary>Chooses tomorrow's wish: the oldest one. If possible, avoids today's kind, the kinds of the last days,
    /// and kinds that other events ask for now or next.</summary>
    static void ChooseFollowing(PlayerRecord record, List<int> order)
    {
        var asked = MissionRules.GetKindsAskedFor(record, typeof(WishEvent), ahead: 3);
        var kinds = order.ConvertAll(place => DataManager.I.GetMissionData(MissionsFor(record)[place])?.missionTypeID ?? 0);
        var next = Enumerable.Range(1, order.Count - 1).MinBy(i => kinds.LastIndexOf(kinds[i]) is var last
            ? (kinds[i] == kinds[0], order.Count + 1 - last < DaysBetween, asked.Contains(kinds[i]), last) : default);
        order.Insert(1, order.PopAt(next));
    }

    /// <summary>Returns tomorrow's wish.</summary>
    public static MissionData? GetFollowing(PlayerRecord record) =>
        DataManager.I.GetMissionData(MissionsFor(record)[OrderOf(record).ElementAtOrDefault(1)]);

    /// <summary>Called when the player knows what the visitor wants.</summary>
    public static void NoteIntroduced(this PlayerRecord.MissionData wish)
    {
        if (!Global.Notes!.ShowRefreshSingleQuest(wish.UID)) return;
        WishLogs.SendSingleQuestLog(wish, ContentProgressType.Start);
        Global.ChangeNotes(static notes => notes.ResetShowRefreshSingleQuest());
    }

    /// <summary>Returns the wish, or null once its reward is collected.</summary>
    public static PlayerRecord.MissionData? GetOpenWish(this PlayerView player) => player.IsOpenContents(ContentsOpenType.SingleQuest)
        && !player.IsAbusingState() && player.Wish is { isRewarded: false } wish ? wish : null;

    /// <summary>Returns the wish that came true, until the next one comes, or null.
    /// A player's very first one doesn't count: it was collected from the beginning.</summary>
    public static PlayerRecord.MissionData? GetWishCameTrue(PlayerRecord record) => record.IsOpenContents(ContentsOpenType.SingleQuest)
        && record.wish is { isRewarded: true, addedTicks: > 0 } wish && wish.GetRow() is not null ? wish : null;

    /// <summary>True if there is a wish without any progress.</summary>
    public static bool IsPureSingleQuestState(this PlayerView player) => player.Wish is { isRewarded: false, progress: 0 };
}
