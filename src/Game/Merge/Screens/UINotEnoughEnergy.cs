namespace Fernwick;

/// No energy: levels bring it, and so do coins.
public sealed class UINotEnoughEnergy : APopup
{
    Text _levelText = null!, _energyCountText = null!, _costText = null!;
    UIMergeElementIcon _sleeper = null!;
    TweenAnimation _offer = null!;

    public override PopupID PopupID => PopupID.NotEnoughEnergy;

    static int Price =>
        MergeSystemCommonLogic.GetEnergyPurchaseCoinCost(Global.ServerUserInfo!.PurchaseCountOfEnergy, Global.ServerUserInfo.LastPurchasedEnergyTimeTicks, GameTimeManager.UtcNow, out _);

    protected override void OnUISetInfo()
    {
        var player = Global.ServerUserInfo!;
        _levelText.Value = StringDataManager.I.GetString("common.title_level", player.Level);
        _energyCountText.Value = $"×{DataManager.I.GetRewardData(ConstDataManager.I.Data.mergeEnergyShopRewardID)?.energy ?? 0}";
        _costText.SetNumber(Price);
        if (player.MergeInfo?.GetMergeSpawnerUserDataAt(0) is { } spawner) _sleeper.SetSpawner(spawner.ID, true);
        _offer.Restart();
    }

    void OnBtnPlay()
    {
        Pop();
        if (Global.ServerUserInfo!.IsOverAllLevel()) UIGeneral.Show("coming_soon.popuptitle", "coming_soon.desc", "common.button_ok");
        else MainAssetCommon.ShowPrePlay();
    }

    void OnBtnPurchase() =>
        ProtocolManager.I.Ask<AResponseParam>(ProtocolID.MergeSystem_PurchaseEnergy, new Protocol_MergeSystem_PurchaseEnergy.RequestParam(), _ =>
        {
            World.Sounds.Play("sfx_mergeMode_energy_buy");
            Pop();
        }, static errorCode =>
        {
            if (errorCode == ProtocolErrorCode.NotEnoughGold) Shop.OpenForCoins(Price);
        });
}
