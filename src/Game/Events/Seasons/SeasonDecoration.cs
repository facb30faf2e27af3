namespace Fernwick;

/// <summary>A decoration that grows by missions, one after the other. Each brings a reward and a part, and the last one also a grand prize.</summary>
public sealed class SeasonDecoration(ContentsEventData eventData) : ASeasonEvent(eventData)
{
    List<ContentsEventSequenceData> Steps => DataManager.I.GetContentEventSequenceDataList(EventData.eventSequenceID);

    public int StepCount => EventData.PartCount;

    /// <summary>Checks only the last part, since parts come one after the other.</summary>
    public override bool IsCollected => IsCollectedPart(StepCount);
    public int CollectedCount => Enumerable.Range(1, StepCount).Count(IsCollectedPart);

    /// <summary>Parts made in this run, or in any year once the event is over.</summary>
    public int PartCount => IsOver ? CollectedCount : Info?.missionDataList.Count(static mission => mission.isRewarded) ?? 0;

    public override bool IsWhole => IsOver ? IsCollected && RewardCount == 0 : Info?.IsCompletedState() is true;

    /// <summary>Returns the picture of the decoration with this many parts.
    /// For 0 parts, returns the finished decoration, which is then shown as a plan.</summary>
    public Picture PictureAfter(int parts) => parts == 0 ? EventData.Icon : EventData.GetPicture($"{parts}");

    /// <summary>Returns the reward that comes with a part.</summary>
    public GameRewardData? GetReward(int part) => Steps.Find(step => step.sequence == part) is { } step
        ? DataManager.I.GetRewardData(DataManager.I.GetMissionData(step.missionID)?.rewardID ?? 0) : null;

    /// <summary>The current mission. Null after the last day, or if all missions are done.</summary>
    public MissionData? Task =>
        !IsOver && Info?.GetCurrentMissionData() is { isRewarded: false } mission ? DataManager.I.GetMissionData(mission.ID) : null;

    /// <summary>The first mission. It is the same for all players, so it is known before the event begins.</summary>
    public MissionData? FirstTask => Steps.MinBy(static step => step.sequence) is { } first ? DataManager.I.GetMissionData(first.missionID) : null;

    public override int RewardCount => Info?.HasPrize() is true ? 1 : 0;

    /// <summary>True if a part is finished and others remain: the popup then leaves the player nothing to choose.</summary>
    public bool OnlyGrows => RewardCount > 0 && !IsOver && Info!.missionDataList.Exists(static mission => !mission.IsAchieved());

    /// <summary>Collects the reward of the finished part and shows it. `grow` shows the new part meanwhile.</summary>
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

    /// <summary>The popup opens by itself until the reward is collected.</summary>
    public override bool HasNews => RewardCount > 0;

    public GameRewardData? GrandPrize => DataManager.I.GetRewardData(Steps.MaxBy(static row => row.sequence)?.finalRewardID ?? 0);

    /// <summary>Returns true once in each run. The chest then shows what it holds.</summary>
    public bool TakeFirstLook()
    {
        if (History is not { isShownRewardTooltip: false }) return false;
        ChangeHistory(static history => history.isShownRewardTooltip = true);
        return true;
    }

    /// <summary>True if the event has ended with some progress but unfinished, and the player wasn't told yet where to finish it.</summary>
    public bool IsLeftUnfinished =>
        IsOver && !IsCollected && RewardCount == 0 && Info?.GetAllMissionProgress() > 0 && History is { isToldUnfinished: false };

    public void MarkToldUnfinished() => ChangeHistory(static history => history.isToldUnfinished = true);
}
