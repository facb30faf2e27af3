namespace Fernwick;

public sealed class ParadeEvent : ARunEvent<(int ID, long Start)>, IAsksForMissions
{
    public IEnumerable<MissionData?> GetMissionsAskedFor(PlayerRecord record) =>
        record.IsOpenContents(ContentsOpenType.NeverEndingParade) && record.paradeMission is { ID: not 0 } mission
            ? [mission.GetRow(), .. ParadeRules.GetMissionsAhead(record)] : [];

    /// Behind the last wagon there is no mission, and a save has an empty one in its place.
    public override void OnLevelEnd(PlayerRecord record, EndedLevel level)
    {
        if (!level.IsWon || record.IsAbusingState() || level.Now.Ticks >= ParadeRules.GetNeverEndingParadeEndTicks(record)) return;
        Pace.CountWin(record, level.RewardRate * level.DifficultyRate);
        if (record.IsOpenContents(ContentsOpenType.NeverEndingParade) && ParadeRules.GetMissionInPlay(record) is { } mission && !mission.IsAchieved())
            MissionProgress.Of(level).Advance(mission);
    }

    /// Before the player's level, parades pass unseen: whoever reaches it sees one at once.
    public override void OnTimePassed(PlayerRecord record, FairMoment moment)
    {
        if (record.HasJustOpened(ContentsOpenType.NeverEndingParade, moment.OldLevel)) ParadeRules.RefreshNeverEndingParade(record, moment.Now);
        else ParadeRules.CheckRefreshNeverEndingParade(record, moment.Now);
    }

    /// The next wagon comes forward.
    public override void OnPurchase(PlayerRecord record, ShopItemData item, FairMoment moment)
    {
        if (Array.Find(ParadeRules.GetWagons(record), row => row.goodsIDType == GoodsIDType.Shop && row.goodsID == item.ID) is { } wagon)
            ParadeRules.ObtainNeverEndingParade(record, wagon.ID);
    }

    public override void OnClockPutRight(PlayerRecord record, ClockPutRight clock) => clock.BringBack(ref record.paradeStartTicks);

    // ---- its runs

    protected override (int ID, long Start) RunOf(PlayerRecord record) => (record.paradeID, record.paradeStartTicks);
    protected override void SetRun(PlayerRecord record, (int ID, long Start) run) =>
        (record.paradeID, record.paradeStartTicks) = run;
    protected override (int ID, long Start) RunOf(PlayerRecord.OtherRunsData other) => (other.paradeID, other.paradeStartTicks);
    protected override void SetRun(PlayerRecord.OtherRunsData other, (int ID, long Start) run) => (other.paradeID, other.paradeStartTicks) = run;

    /// The same wagons come again some parades later: only the start tells one from another.
    protected override (long UID, long Start) BeginningOf((int ID, long Start) run) => (run.Start, run.Start);
}
