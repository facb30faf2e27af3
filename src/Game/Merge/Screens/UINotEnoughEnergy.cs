namespace Fernwick;

/// No energy: levels bring it, and so do coins.
public sealed class UINotEnoughEnergy : APopup
{
    Text _levelText = null!, _energyCountText = null!, _costText = null!;
    UIMergeElementIcon _sleeper = null!;
    TweenAnimation _offer = null!;

    public override PopupID PopupID => PopupID.NotEnoughEnergy;

    protected override void OnUISetInfo()
    {
        var player = Global.ServerUserInfo!;
        _levelText.Value = StringDataManager.I.GetString("common.title_level", player.Level);
        _energyCountText.Value = $"×{DataManager.I.GetRewardData(ConstDataManager.I.Data.mergeEnergyShopRewardID)?.energy ?? 0}";
        _costText.SetNumber(MergeSystemCommonLogic.GetEnergyPurchaseCoinCost(player.PurchaseCountOfEnergy, player.LastPurchasedEnergyTimeTicks, GameTimeManager.UtcNow, out _));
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
        ProtocolManager.I.Request<Protocol_MergeSystem_PurchaseEnergy.ResponseParam>(ProtocolID.MergeSystem_PurchaseEnergy, new Protocol_MergeSystem_PurchaseEnergy.RequestParam(), response =>
        {
            if (response is { errorCode: ProtocolErrorCode.NotEnoughGold }) Shop.OpenForCoins(response.coinCost);
            if (response is not { errorCode: ProtocolErrorCode.Success }) return;
            Global.UpdateServerUserInfo(response.serverUserData!);
            World.Sounds.Play("sfx_mergeMode_energy_buy");
            Pop();
        });
}
