namespace Fernwick;

/// The way to the wish of the day, until it has brought its reward.
public sealed class UISingleQuestIcon : AUILobbyIcon
{
    protected override bool IsOpen(ServerUserInfo player) =>
        player.IsOpenContents(ContentsOpenType.SingleQuest) && player.SingleQuest is { isRewarded: false } && !player.IsAbusingState();

    /// One that is done waits as long as the player likes.
    protected override long GetEndTicks(ServerUserInfo player) =>
        player.SingleQuest!.IsAchieved() ? 0 : UISingleQuest.GetEndTicks(player.SingleQuest!);
    protected override float GetProgress(ServerUserInfo player) =>
        (float)player.SingleQuest!.progress / DataManager.I.GetMissionData(player.SingleQuest.ID)!.missionGoalCount;
    protected override int GetAlertCount(ServerUserInfo player) => player.SingleQuest!.IsAchieved() ? 1 : 0;
    public override void OnBtn() => PopupManager.I.Push(PopupID.SingleQuest);
}
