namespace Fernwick;

/// The way to the parade while it passes.
public sealed class UINeverEndingParadeIcon : AUILobbyIcon
{
    protected override bool IsOpen(ServerUserInfo player) => MainAssetCommon.IsNeverEndingParadeOn(player);
    protected override long GetEndTicks(ServerUserInfo player) => MainAssetCommon.GetNeverEndingParadeEndTicks(player);

    /// It calls again now and then, as long as there are cards.
    protected override int GetAlertCount(ServerUserInfo player)
    {
        var (opened, pause) = (Global.UserInfo!.lastOpenedNeverEndingParadeTimeTicks, ConstDataManager.I.Data.neverEndingLobbyTimeBasedIconBadgeCooltime * TimeSpan.TicksPerMinute);
        return opened < player.NeverEndingParadeStartTimeTicks || pause > 0 && GameTimeManager.UtcNow.Ticks - opened >= pause ? 1 : 0;
    }

    public override void OnBtn() => PopupManager.I.Push(PopupID.NeverEndingParade);
}
