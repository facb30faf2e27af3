namespace Fernwick;

/// The way to the wish of the day. When that has brought its reward, the sign is gone until the next one comes.
public sealed class UIWishIcon : AUILobbyIcon
{
    UIMissionBubble _asks = null!;

    protected override bool IsOpen(PlayerView player) => player.GetOpenWish() is not null;

    /// One that is done waits as long as the player likes.
    protected override long GetEndTicks(PlayerView player) => IsWaiting(player.Wish!) ? 0 : WishRules.GetEndTicks(player.Wish!);
    protected override float GetProgress(PlayerView player) => player.Wish.GetPartDone();
    protected override int GetAlertCount(PlayerView player) => IsWaiting(player.Wish!) ? 1 : 0;
    static bool IsWaiting(PlayerRecord.MissionData wish) => wish.IsAchieved();
    protected internal override PopupID Opens => PopupID.SingleQuest;

    /// Says in passing what is wanted. Whoever goes on before it is read finds it in the next level.
    public void Tell(PlayerRecord.MissionData wish) => _asks.Tell(wish.GetRow()!, wish.NoteIntroduced);
}
