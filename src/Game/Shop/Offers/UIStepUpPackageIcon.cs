namespace Fernwick;

/// The ladder: an offer that gets better with each purchase.
public sealed class UIStepUpPackageIcon : AUILobbyIcon
{
    protected override void OnEnable() => IAPManager.I?.onServerDataReceived += OnServerDataReceived;
    protected override void OnDisable() => IAPManager.I?.onServerDataReceived -= OnServerDataReceived;
    void OnServerDataReceived(int shopItemID) => SetInfo(Global.ServerUserInfo!);

    public static bool IsOffered(ServerUserInfo player) =>
        MainAssetCommon.IsSatisfiedPreConditionOfStepUp(player)
            && MainAssetCommon.GetCurrStepUpPackage(player, GameTimeManager.UtcNow, out _) is not null;
    protected override bool IsOpen(ServerUserInfo player) => IsOffered(player);

    protected override long GetEndTicks(ServerUserInfo player) =>
        NetworkLogic.IsStepUpInCycle(GameTimeManager.UtcNow, out _, out var end) ? GameTimeManager.ToUtc(end.Ticks) : 0;

    /// When nobody has looked for some time.
    protected override int GetAlertCount(ServerUserInfo player) =>
        ConstDataManager.I.Data.stepUpPackageIconBadgeCooltime is > 0 and var minutes
        && MainAssetCommon.HasPassed(Global.UserInfo?.lastForcedShownStepUpPackageTimeTicks ?? 0, minutes) ? 1 : 0;

    public override void SetInfo(ServerUserInfo player)
    {
        if (IsOpen(player)) MainAssetCommon.UpdateStepUpInfo_StepUpPackage();
        base.SetInfo(player);
    }

    public override void OnBtn()
    {
        Show();
        SetInfo(Global.ServerUserInfo!);
    }

    public static void Show(string? topDimmerID = null)
    {
        Global.ChangeUserInfo(static user => user.lastForcedShownStepUpPackageTimeTicks = GameTimeManager.UtcNow.Ticks);
        PopupManager.I.Push(PopupID.StepUpPackage, null, topDimmerID);
    }
}
