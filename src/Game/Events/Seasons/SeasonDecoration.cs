namespace Fernwick;

/// Missions, one after the other, each with a reward and a part of the decoration; at the end the grand prize.
public sealed class SeasonDecoration(ContentsEventData eventData) : ASeasonEvent(eventData)
{
    List<ContentsEventSequenceData> Steps => DataManager.I.GetContentEventSequenceDataList(EventData.eventSequenceID);

    public int StepCount => EventData.PartCount;

    /// Parts come one after the other.
    public override bool IsCollected => IsCollectedPart(StepCount);
    public int CollectedCount => Enumerable.Range(1, StepCount).Count(IsCollectedPart);

    /// Those that stand: of this run, or, after its days, of any.
    public int PartCount => IsOver ? CollectedCount : Info?.missionDataList.Count(static mission => mission.isRewarded) ?? 0;

    public override bool IsWhole => IsOver ? IsCollected && RewardCount == 0 : Info?.IsCompletedState() is true;

    /// With so many of its parts. Before the first it shows what it will be.
    public Picture PictureAfter(int parts) => parts == 0 ? EventData.Icon : EventData.GetPicture($"{parts}");

    /// What comes with a part.
    public GameRewardData? GetReward(int part) => Steps.Find(step => step.sequence == part) is { } step
        ? DataManager.I.GetRewardData(DataManager.I.GetMissionData(step.missionID)?.rewardID ?? 0) : null;

    /// What is to be done next, as long as there is time for it.
    public MissionData? Task =>
        !IsOver && Info?.GetCurrentMissionData() is { isRewarded: false } mission ? DataManager.I.GetMissionData(mission.ID) : null;

    /// The same at every pace, and known before it has begun.
    public MissionData? FirstTask => Steps.MinBy(static step => step.sequence) is { } first ? DataManager.I.GetMissionData(first.missionID) : null;

    public override int RewardCount => Info?.HasPrize() is true ? 1 : 0;

    /// A part of it is done, and there is more to do: that leaves the player nothing to choose.
    public bool OnlyGrows => RewardCount > 0 && !IsOver && Info!.missionDataList.Exists(static mission => !mission.IsAchieved());

    /// The prize of the part that is done, which `grow` shows meanwhile.
    public IEnumerator<Wait> ProcessGetReward(Func<Wait>? grow = null)
    {
        Wait shown = default;
        var sequence = Info?.currentSequence ?? 0;
        var done = Info?.GetCurrentMissionData()?.GetRow()?.GetDescription();
        yield return Ask(ProtocolID.GetRewardContentEvent, response =>
        {
            SeasonLogs.SendSeasonLog(EventData, ContentProgressType.Progress, sequence);
            if (response.rewardData is { } reward)
                shown = UIReward.Show(StringDataManager.I.GetString(EventData.mainPopupTitleStrID), reward, new()
                {
                    After = grow?.Invoke(),
                    Words = done is null ? "" : StringDataManager.I.GetString("mission.done", done),
                });
        });
        yield return shown;
    }

    protected override bool IsUnseen => History is { isShownRewardTooltip: false };

    /// A prize comes up until it is taken.
    public override bool HasNews => RewardCount > 0;

    public GameRewardData? GrandPrize => DataManager.I.GetRewardData(Steps.MaxBy(static row => row.sequence)?.finalRewardID ?? 0);

    /// Once for each run, the chest tells by itself what it holds.
    public bool TakeFirstLook()
    {
        if (History is not { isShownRewardTooltip: false }) return false;
        ChangeHistory(static history => history.isShownRewardTooltip = true);
        return true;
    }

    /// Whoever was on the way when the last day passed hears once where it can be finished.
    public bool IsLeftUnfinished =>
        IsOver && !IsCollected && RewardCount == 0 && Info?.GetAllMissionProgress() > 0 && History is { isToldUnfinished: false };

    public void MarkToldUnfinished() => ChangeHistory(static history => history.isToldUnfinished = true);
}
