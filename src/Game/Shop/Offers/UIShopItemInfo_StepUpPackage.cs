namespace Fernwick;

/// <summary>The ladder's current step in the shop, with the time that is left for it.</summary>
public sealed class UIShopItemInfo_StepUpPackage : AUIShopItemInfo
{
    Text _titleText = null!, _priceText = null!;
    UIRewardRow _contents = null!;
    UICountdown _countdown = null!;
    UISaleBadge _saleBadge = null!;

    /// <summary>Hides the row if the ladder's time has ended while the shop was open.</summary>
    protected override void OnSetInfo()
    {
        Node.Active = StepUpRules.IsStepUpInCycle(GameTimeManager.UtcNow, out _, out var end);
        if (!Node.Active)
        {
            Log.Warning("Shop", $"SetUpPackage is not in time. ShopItemIDList : {string.Join(", ", Data.Items.Select(static item => item.ID))}");
            return;
        }
        _titleText.Key = Item.titleID;
        Prices.ShowPrice(_priceText, Item);
        var contents = PackageContents.Of(Item);
        _contents.SetInfo([.. contents.Main, .. contents.InOrder(ConstDataManager.I.Data.stepUpPackageRewardIconPosOrder)]);
        _saleBadge.SetInfo(Item);
        _countdown.SetEnd(GameTimeManager.ToUtc(end.Ticks));
        Offers.NoteStepUpSeen();
    }
}
