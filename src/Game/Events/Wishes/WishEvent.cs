namespace Fernwick;

/// <summary>The wish of the day.</summary>
public sealed class WishEvent : ARunEvent<(PlayerRecord.MissionData? Wish, int Index, int Day)>, IToldInLogs, IToldInReminders,
    IAsksForMissions
{
    public IEnumerable<MissionData?> GetMissionsAskedFor(PlayerRecord record) =>
        record.IsOpenContents(ContentsOpenType.SingleQuest) ? [record.wish?.GetRow(), WishRules.GetFollowing(record)] : [];

    public void Describe(PlayerView player, PlayData log) => WishLogs.DescribeSingleQuest(player, log);

    public ContentsOpenType Contents => ContentsOpenType.SingleQuest;

    /// <summary>True on any later day, since each has a new wish, and today while the wish is unfinished.</summary>
    public bool HasOffer(PlayerView player, DateTime time) =>
        GameTimeManager.ToLocal(time).Date > GameTimeManager.Now.Date || player.Wish is { isRewarded: false } wish && !wish.IsAchieved();

    /// <summary>Makes a first wish that counts as collected. The first check then replaces it by a real one.</summary>
    public override void OnNewPlayer(PlayerRecord record, DateTime now)
    {
        var wish = WishRules.RefreshSingleQuest(record, now);
        (wish.addedTicks, wish.isRewarded) = (0, true);
    }

    public override void OnLevelEnd(PlayerRecord record, EndedLevel level)
    {
        if (level.IsWon && !record.IsAbusingState() && record.IsOpenContents(ContentsOpenType.SingleQuest)
            && record.wish is { isRewarded: false } wish) MissionProgress.Of(level).Advance(wish);
    }

    public override void OnTimePassed(PlayerRecord record, FairMoment moment)
    {
        if (WishRules.CheckRefreshSingleQuest(record, moment.Now) is { } wish) moment.Note(notes => notes.showRefreshWishUID = wish.UID);
    }

    public override void OnClockPutRight(PlayerRecord record, ClockPutRight clock)
    {
        clock.BringBack(ref record.wishDay);
        if (record.wish is { } wish) clock.BringBack(ref wish.addedTicks);
    }

    // ---- runs

    protected override (PlayerRecord.MissionData? Wish, int Index, int Day) RunOf(PlayerRecord record) =>
        (record.wish, record.wishMissionIndex, record.wishDay);
    protected override void SetRun(PlayerRecord record, (PlayerRecord.MissionData? Wish, int Index, int Day) run) =>
        (record.wish, record.wishMissionIndex, record.wishDay) = run;
    protected override (PlayerRecord.MissionData? Wish, int Index, int Day) RunOf(PlayerRecord.OtherRunsData other) =>
        (other.wish, other.wishIndex, other.wishDay);
    protected override void SetRun(PlayerRecord.OtherRunsData other, (PlayerRecord.MissionData? Wish, int Index, int Day) run) =>
        (other.wish, other.wishIndex, other.wishDay) = run;
    protected override (long UID, long Start) BeginningOf((PlayerRecord.MissionData? Wish, int Index, int Day) run) =>
        run.Wish is { } wish ? (wish.UID, wish.addedTicks) : default;
}
