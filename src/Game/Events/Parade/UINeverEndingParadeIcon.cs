namespace Fernwick;

/// The way to the parade while it passes.
public sealed class UINeverEndingParadeIcon : AUILobbyIcon
{
    protected override bool IsOpen(ServerUserInfo player) => MainAssetCommon.IsNeverEndingParadeOn(player);
    protected override long GetEndTicks(ServerUserInfo player) => MainAssetCommon.GetNeverEndingParadeEndTicks(player);

    /// It calls again now and then, as long as there are cards.
    protected override int GetAlertCount(ServerUserInfo player)
    {
        var (opened, pause) = (Global.UserInfo!.lastOpenedNeverEndingParadeTimeTicks,
            ConstDataManager.I.Data.neverEndingLobbyTimeBasedIconBadgeCooltime * TimeSpan.TicksPerMinute);
        return opened < player.NeverEndingParadeStartTimeTicks || pause > 0 && GameTimeManager.UtcNow.Ticks - opened >= pause ? 1 : 0;
    }

    /// A new parade wants to be seen, and later again by those who have left cards behind.
    public static bool IsDue(ServerUserInfo player, UserInfo user)
    {
        var (shown, pause) = (user.lastShowAppearNeverEndingParadeTimeTicks,
            ConstDataManager.I.Data.neverEndingLobbyTimeBasedShowingIntervalCooltime * TimeSpan.TicksPerMinute);
        return MainAssetCommon.IsNeverEndingParadeOn(player)
            && (shown < player.NeverEndingParadeStartTimeTicks || pause > 0 && GameTimeManager.UtcNow.Ticks - shown >= pause);
    }

    public static void Show(string topDimmerID)
    {
        Global.ChangeUserInfo(static user => user.lastShowAppearNeverEndingParadeTimeTicks = GameTimeManager.UtcNow.Ticks);
        World.Current.Sounds.Play("sfx_starPath_icon_pop");
        PopupManager.I.Push(PopupID.NeverEndingParade, prevTopDimmerID: topDimmerID);
    }

    public override void OnBtn() => PopupManager.I.Push(PopupID.NeverEndingParade);
}
