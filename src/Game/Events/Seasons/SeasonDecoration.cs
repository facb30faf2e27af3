namespace Fernwick;

/// Missions, one after the other, each with a reward and a part of the decoration; at the end the grand prize.
public sealed class SeasonDecoration(ContentsEventData eventData) : ASeasonEvent(eventData)
{
    public override bool IsWhole => Info is { } info && info.IsCompletedState();

    /// With so many of its rewards taken. Before the first it shows what it will be.
    public Picture PictureAfter(int rewarded) => rewarded == 0 ? EventData.Icon : EventData.GetPicture($"{rewarded}");

    bool IsOver => !IsInTime(GameTimeManager.Now);

    /// What is to be done next, as long as there is time for it.
    public MissionData? Task =>
        !IsOver && Info?.GetCurrentMissionData() is { isRewarded: false } mission ? DataManager.I.GetMissionData(mission.ID) : null;

    public override int RewardCount =>
        Info is { } info
            && (info.GetCurrentMissionData() is { isRewarded: false } mission && mission.IsAchieved()
            || info.IsCompletedButDidNotReceiveFinalReward()) ? 1 : 0;

    /// A part of it is done, and there is more to do: that leaves the player nothing to choose.
    public bool OnlyGrows => RewardCount > 0 && !IsOver && Info!.missionDataList.Exists(static mission => !mission.IsAchieved());

    protected override bool IsUnseen => History is { isShownRewardTooltip: false };

    /// A prize comes up until it is taken. Whoever was on the way when the last day passed hears of that once.
    public override bool HasNews =>
        RewardCount > 0 || IsOver && IsStarted && !Info!.IsCompletedState() && Info.GetAllMissionProgress() > 0
            && History is { isShownComingSoon: false };

    public GameRewardData? GrandPrize =>
        DataManager.I.GetRewardData(DataManager.I.GetContentEventSequenceDataList(EventData.eventSequenceID)
            .MaxBy(static row => row.sequence)?.finalRewardID ?? 0);

    /// Once for each run, the chest tells by itself what it holds.
    public bool TakeFirstLook()
    {
        if (History is not { isShownRewardTooltip: false }) return false;
        ChangeHistory(static history => history.isShownRewardTooltip = true);
        return true;
    }

    public override void MarkShown()
    {
        if (IsOver) ChangeHistory(static history => history.isShownComingSoon = true);
    }
}
