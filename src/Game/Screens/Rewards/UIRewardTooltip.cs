namespace Fernwick;

/// What a reward would bring, beside the thing that stands for it.
public sealed class UIRewardTooltip : UIMsgModeless
{
    new sealed class Param : UIMsgModeless.Param
    {
        public required GameRewardData Reward;
    }

    static readonly Vector2 unit = new(150, 170);

    UIRewardRow _row = null!;

    public override PopupID PopupID => PopupID.RewardTooltip;

    protected override Vector2 ShowContents()
    {
        var reward = ((Param)GetParam()!).Reward;
        var size = unit * new Vector2(MainAssetCommon.GetRewardIconResultList(reward).Count, 1);
        _row.Node.Rect!.Size = size;
        _row.SetInfo(reward);
        return size;
    }

    /// False when this very touch has just closed it.
    public static bool Show(GameRewardData reward, Node pivot, DirectionFlag direction, string callID) =>
        PopupManager.I.PushModeless(PopupID.RewardTooltip, new Param { Reward = reward }, pivot, direction, callID, ModelessAutoPopType.PopMe);
}
