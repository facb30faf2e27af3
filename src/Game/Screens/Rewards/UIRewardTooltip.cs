namespace Fernwick;

/// Tells what a box holds. The next touch closes it.
public sealed class UIRewardTooltip : ATip
{
    /// Of a row.
    const float Height = 130;

    /// So long it stays where it has opened by itself.
    const float GlanceSeconds = 2;

    UIRewardRow _row = null!;

    public override PopupID PopupID => PopupID.RewardTooltip;

    protected override void OnUISetInfo()
    {
        _row.SetInfo((GameRewardData)GetParam()!);
        SetSize(new(_row.Width, Height * _row.Rows));
    }

    public static void Show(GameRewardData reward, Node pivot, DirectionFlag direction = DirectionFlag.Top) =>
        PopupManager.I.PushModeless(PopupID.RewardTooltip, reward, pivot, direction, $"{nameof(UIRewardTooltip)} {pivot.Path}",
            ModelessAutoPopType.PopMe);

    /// Opens by itself, and leaves the screen free again. A bubble that the player has opened meanwhile stays.
    public static Wait Glance(GameRewardData reward, Node pivot, DirectionFlag direction = DirectionFlag.Top)
    {
        return PopupManager.I.StartRoutine(Process());

        IEnumerator<Wait> Process()
        {
            Show(reward, pivot, direction);
            var bubble = PopupManager.I.GetCurrPopupData();
            yield return Wait.Seconds(GlanceSeconds);
            if (PopupManager.I.GetCurrPopupData() == bubble) PopupManager.I.PopModeless();
        }
    }
}
