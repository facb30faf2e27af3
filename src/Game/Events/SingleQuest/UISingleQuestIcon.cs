namespace Fernwick;

/// The way to the wish of the day. When it has brought its reward, it tells when the next one comes.
public sealed class UISingleQuestIcon : AUILobbyIcon
{
    protected override bool IsOpen(PlayerView player) =>
        player.IsOpenContents(ContentsOpenType.SingleQuest) && player.SingleQuest is not null && !player.IsAbusingState();

    /// One that is done waits as long as the player likes.
    protected override long GetEndTicks(PlayerView player) =>
        IsWaiting(player.SingleQuest!) ? 0 : UISingleQuest.GetEndTicks(player.SingleQuest!);
    protected override string GetCaption(PlayerView player) =>
        player.SingleQuest!.isRewarded ? StringDataManager.I.GetString("daily_bonus.tomorrow") : "";
    protected override float GetProgress(PlayerView player) =>
        (float)player.SingleQuest!.progress / DataManager.I.GetMissionData(player.SingleQuest.ID)!.missionGoalCount;
    protected override int GetAlertCount(PlayerView player) => IsWaiting(player.SingleQuest!) ? 1 : 0;
    static bool IsWaiting(PlayerRecord.MissionData quest) => quest is { isRewarded: false } && quest.IsAchieved();
    public override void OnBtn() => PopupManager.I.Push(PopupID.SingleQuest);
}
