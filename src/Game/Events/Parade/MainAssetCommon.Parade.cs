namespace Fernwick;

public static partial class MainAssetCommon
{
    public static long GetNeverEndingParadeEndTicks(ServerUserInfo player) =>
        player.NeverEndingParadeStartTimeTicks + ConstDataManager.I.Data.neverEndingParadeDuration * TimeSpan.TicksPerMinute;

    /// It passes now, and has a card left.
    public static bool IsNeverEndingParadeOn(ServerUserInfo player) =>
        player.IsOpenContents(ContentsOpenType.NeverEndingParade) && !player.IsAbusingState()
        && GameTimeManager.UtcNow.Ticks < GetNeverEndingParadeEndTicks(player) && player.GetCurrNeverEndingParadeID() != 0;
}
