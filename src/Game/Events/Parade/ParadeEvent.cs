namespace Fernwick;

using Run = (int ID, long Start, PlayerRecord.MissionData? Mission, PlayerRecord.MissionData? Behind, List<int> MissionIDs, int Size);

public sealed class ParadeEvent : ARunEvent<Run>, IAsksForMissions
{
    public IEnumerable<MissionData?> GetMissionsAskedFor(PlayerRecord record) =>
        record.IsOpenContents(ContentsOpenType.NeverEndingParade) && record.paradeMission is { ID: not 0 } mission
            ? [mission.GetRow(), .. ParadeRules.GetMissionsAhead(record)] : [];

    /// <summary>Counts the level for the wagon that the player plays for, until the parade ends.</summary>
    public override void OnLevelEnd(PlayerRecord record, EndedLevel level)
    {
        if (!level.IsWon || record.IsAbusingState() || level.Now.Ticks >= ParadeRules.GetNeverEndingParadeEndTicks(record)) return;
        Pace.CountWin(record, level.RewardRate * level.DifficultyRate);
        if (record.IsOpenContents(ContentsOpenType.NeverEndingParade) && ParadeRules.GetMissionInPlay(record) is { } mission && !mission.IsAchieved())
            MissionProgress.Of(level).Advance(mission);
    }

    /// <summary>Parades also pass before the player has unlocked them. Unlocking begins a new one, so that the player sees it at once.</summary>
    public override void OnTimePassed(PlayerRecord record, FairMoment moment)
    {
        if (record.HasJustOpened(ContentsOpenType.NeverEndingParade, moment.OldLevel)) ParadeRules.RefreshNeverEndingParade(record, moment.Now);
        else ParadeRules.CheckRefreshNeverEndingParade(record, moment.Now);
    }

    /// <summary>Takes a wagon that was bought, so that the next one moves up.</summary>
    public override void OnPurchase(PlayerRecord record, ShopItemData item, FairMoment moment)
    {
        if (Array.Find(ParadeRules.GetWagons(record), row => row.goodsIDType == GoodsIDType.Shop && row.goodsID == item.ID) is { } wagon)
            ParadeRules.ObtainNeverEndingParade(record, wagon.ID);
    }

    /// <summary>Also corrects the notes of this computer: otherwise no new parade would be introduced until the
    /// date that the clock has shown.</summary>
    public override void OnClockPutRight(PlayerRecord record, ClockPutRight clock)
    {
        clock.BringBack(ref record.paradeStartTicks);
        Global.ChangeNotes(notes =>
        {
            clock.BringBack(ref notes.lastShowAppearParadeTicks);
            clock.BringBack(ref notes.lastOpenedParadeTicks);
            clock.BringBack(ref notes.toldMissedParadeTicks);
        });
    }

    // ---- runs

    protected override Run RunOf(PlayerRecord record) => (record.paradeID, record.paradeStartTicks,
        record.paradeMission, record.paradeMissionBehind, record.paradeMissionIDs, record.paradeSize);
    protected override void SetRun(PlayerRecord record, Run run) => (record.paradeID, record.paradeStartTicks,
        record.paradeMission, record.paradeMissionBehind, record.paradeMissionIDs, record.paradeSize) = run;
    protected override Run RunOf(PlayerRecord.OtherRunsData other) => (other.paradeID, other.paradeStartTicks,
        other.paradeMission, other.paradeMissionBehind, other.paradeMissionIDs, other.paradeSize);
    protected override void SetRun(PlayerRecord.OtherRunsData other, Run run) => (other.paradeID, other.paradeStartTicks,
        other.paradeMission, other.paradeMissionBehind, other.paradeMissionIDs, other.paradeSize) = run;

    /// <summary>The same wagons come again after some parades, so only the start identifies a run.</summary>
    protected override (long UID, long Start) BeginningOf(Run run) => (run.Start, run.Start);
}
