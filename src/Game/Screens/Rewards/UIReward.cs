namespace Fernwick;

/// Shows what the player has got.
public sealed class UIReward : APopup
{
    public sealed record Param(string boxTitle, GameRewardData reward);

    Text _boxTitleText = null!;
    readonly List<UIRewardIcon> _icons = [];

    public override PopupID PopupID => PopupID.Reward;

    protected override void OnUISetInfo()
    {
        var param = (Param)GetParam()!;
        _boxTitleText.Value = param.boxTitle;
        var items = MainAssetCommon.GetRewardIconResultList(param.reward);
        for (var i = 0; i < _icons.Count; i++)
        {
            _icons[i].Node.Active = i < items.Count;
            if (i < items.Count) _icons[i].SetInfo(items[i]);
        }
        World.Sounds.Play("sfx_reward_appear");
    }

    protected override void OnUIPop() => World.Sounds.Play("sfx_reward_get");
}
