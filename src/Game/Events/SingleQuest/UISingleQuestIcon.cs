namespace Fernwick;

/// The way to the wish of the day, until it has brought its reward.
public sealed class UISingleQuestIcon : AUILobbyIcon
{
    protected override bool IsOpen(PlayerView player) =>
        player.IsOpenContents(ContentsOpenType.SingleQuest) && player.SingleQuest is { isRewarded: false } && !player.IsAbusingState();

    /// One that is done waits as long as the player likes.
    protected override long GetEndTicks(PlayerView player) =>
        player.SingleQuest!.IsAchieved() ? 0 : UISingleQuest.GetEndTicks(player.SingleQuest!);
    protected override float GetProgress(PlayerView player) =>
        (float)player.SingleQuest!.progress / DataManager.I.GetMissionData(player.SingleQuest.ID)!.missionGoalCount;
    protected override int GetAlertCount(PlayerView player) => player.SingleQuest!.IsAchieved() ? 1 : 0;
    public override void OnBtn() => PopupManager.I.Push(PopupID.SingleQuest);
}
