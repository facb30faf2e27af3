namespace Fernwick;

/// Tells what a box holds. The next touch closes it.
public sealed class UIRewardTooltip : ATip
{
    /// Of a row.
    const float Height = 130;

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
}
