namespace Fernwick;

/// <summary>The fair tasks.</summary>
public sealed class BasicMissionEvent : AFieldRunEvent<PlayerRecord.BasicMissionData>, IAsksForMissions
{
    public IEnumerable<MissionData?> GetMissionsAskedFor(PlayerRecord record) =>
        record.basicMissionData is { currentSequence: >= 0 } chain && DataManager.I.GetBasicMissionData(chain.ID) is { } row
            ? BasicMissionRules.GetMissionsOfChain(row).Skip(chain.currentSequence) : [];

    /// <summary>A level still counts if the tasks ended during it.</summary>
    public override void OnLevelEnd(PlayerRecord record, EndedLevel level)
    {
        if (!level.IsWon || record.IsAbusingState() || !record.IsOpenContents(ContentsOpenType.BasicMission)
            || record.basicMissionData is not { currentMissionData: { } mission, currentSequence: >= 0 } chain
            || BasicMissionRules.HadEnded(chain, level.Played.beganTicks) || DataManager.I.GetBasicMissionData(chain.ID) is not { } row) return;
        var played = level.Played;
        var rates = new MissionRates(level)
        {
            missionCountMultiply = row.missionCountWeight, weightedRemainingMoveCount = played.remainingMoveCount * row.moveCountWeight,
        };
        var amounts = new BasicMissionAmounts(rates, played);
        if (played.remainingMoveCount > 0) amounts.AddTargets(DataManager.I.GetMissionData(mission.ID)?.GetMissionTypeData()?.elementIDs ?? []);
        var progress = new MissionProgress(level, rates, amounts);
        if (progress.Advance(mission)) chain.remainingProgress += progress.Remaining;
    }

    public override void OnTimePassed(PlayerRecord record, FairMoment moment) => BasicMissionRules.CheckRefreshBasicMission(record, moment);

    /// <summary>Tasks last a week at most, so a later end comes from a wrong clock.</summary>
    public override void OnClockPutRight(PlayerRecord record, ClockPutRight clock)
    {
        var chain = record.basicMissionData;
        if (chain.basicMissionEndTicks > clock.Now + 8 * TimeSpan.TicksPerDay) chain.basicMissionEndTicks = clock.Yesterday;
    }

    protected override ref PlayerRecord.BasicMissionData? FieldOf(PlayerRecord record) => ref record.basicMissionData!;
    protected override ref PlayerRecord.BasicMissionData? FieldOf(PlayerRecord.OtherRunsData other) => ref other.missions;
}
