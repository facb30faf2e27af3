namespace Fernwick;

/// A new parade is shown, and later again to those who have left cards behind.
public sealed class ParadeStep : ALobbyStep
{
    public override IEnumerator<Wait> Process()
    {
        if (Global.ServerUserInfo is not { } player || !MainAssetCommon.IsNeverEndingParadeOn(player)) yield break;
        var (now, shown, pause) = (GameTimeManager.UtcNow.Ticks, Global.UserInfo!.lastShowAppearNeverEndingParadeTimeTicks, ConstDataManager.I.Data.neverEndingLobbyTimeBasedShowingIntervalCooltime * TimeSpan.TicksPerMinute);
        if (shown >= player.NeverEndingParadeStartTimeTicks && (pause <= 0 || now - shown < pause)) yield break;
        Global.ChangeUserInfo(user => user.lastShowAppearNeverEndingParadeTimeTicks = now);
        World.Sounds.Play("sfx_starPath_icon_pop");
        yield return Wait.For(Show(PopupID.NeverEndingParade));
    }
}
