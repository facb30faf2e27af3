namespace Fernwick;

/// The current step in the shop, with the time that is left for it.
public sealed class UIShopItemInfo_StepUpPackage : AUIShopItemInfo
{
    Text _titleText = null!, _priceText = null!;
    UIRewardRow _contents = null!;
    UICountdown _countdown = null!;
    UISaleBadge _saleBadge = null!;

    protected override void OnSetInfo()
    {
        _titleText.Key = Item.titleID;
        Purchases.ShowPrice(_priceText, Item);
        _contents.SetInfo(PackageContents.Of(Item).All);
        _saleBadge.SetInfo(Item);
        _countdown.SetEnd(StepUpRules.IsStepUpInCycle(GameTimeManager.UtcNow, out _, out var end) ? GameTimeManager.ToUtc(end.Ticks) : 0);
    }
}
