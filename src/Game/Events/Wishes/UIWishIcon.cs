namespace Fernwick;

/// <summary>The icon of the wish of the day. Once the reward is collected, it is hidden until the next wish comes.</summary>
public sealed class UIWishIcon : AUILobbyIcon
{
    UIMissionBubble _asks = null!;

    protected override bool IsOpen(PlayerView player) => player.GetOpenWish() is not null;

    /// <summary>Returns 0 for a finished wish, because the player can collect its reward at any time.</summary>
    protected override long GetEndTicks(PlayerView player) => IsWaiting(player.Wish!) ? 0 : WishRules.GetEndTicks(player.Wish!);
    protected override float GetProgress(PlayerView player) => player.Wish.GetPartDone();
    protected override int GetAlertCount(PlayerView player) => IsWaiting(player.Wish!) ? 1 : 0;
    static bool IsWaiting(PlayerRecord.MissionData wish) => wish.IsAchieved();
    protected internal override PopupID Opens => PopupID.SingleQuest;

    /// <summary>Opens a bubble with the wish. If the player goes on before reading it, the next level shows the wish.</summary>
    public void Tell(PlayerRecord.MissionData wish) => _asks.Tell(wish.GetRow()!, wish.NoteIntroduced);
}
