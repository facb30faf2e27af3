namespace Fernwick;

/// <summary>The lobby's icon for the ladder, an offer that gets better with each purchase.</summary>
public sealed class UIStepUpPackageIcon : AUILobbyIcon, IForcedOffer
{
    protected override void OnEnable() => IAPManager.I?.HandedOver += OnHandedOver;
    protected override void OnDisable() => IAPManager.I?.HandedOver -= OnHandedOver;
    void OnHandedOver(ShopItemData item) => SetInfo(Global.Player!);

    protected override bool IsOpen(PlayerView player) =>
        Offers.IsSatisfiedPreConditionOfStepUp(player)
            && Offers.GetCurrStepUpPackage(player, GameTimeManager.UtcNow, out _) is not null;

    protected override long GetEndTicks(PlayerView player) =>
        StepUpRules.IsStepUpInCycle(GameTimeManager.UtcNow, out _, out var end) ? GameTimeManager.ToUtc(end.Ticks) : 0;

    /// <summary>True if the ladder has not been opened for some time.</summary>
    protected override bool Invites(PlayerView player) =>
        ConstDataManager.I.Data.stepUpPackageIconBadgeCooltime is > 0 and var minutes
        && GameTimeManager.HasPassed(Global.Notes?.lastForcedShownStepUpPackageTicks ?? 0, minutes);

    public override void SetInfo(PlayerView player)
    {
        if (IsOpen(player)) Offers.UpdateStepUpInfo_StepUpPackage();
        base.SetInfo(player);
    }

    public override void OnBtn()
    {
        Show();
        SetInfo(Global.Player!);
    }

    public ContentsOpenType Type => ContentsOpenType.StepUpPackage;
    public bool IsDue(PlayerView player) => GameTimeManager.HasPassed(Global.Notes!.lastForcedShownStepUpPackageTicks,
        ConstDataManager.I.Data.stepUpPackageShowingIntervalCooltime)
        && Offers.GetCurrStepUpPackage(player, GameTimeManager.UtcNow, out _) is { } step && Prices.IsWithinMeans(step);
    public void OpenByItself() => Show(ALobbyStep.DimmerID);

    static void Show(string? topDimmerID = null)
    {
        Global.ChangeNotes(static notes => notes.lastForcedShownStepUpPackageTicks = GameTimeManager.UtcNow.Ticks);
        PopupManager.I.Push(PopupID.StepUpPackage, null, topDimmerID, comesByItself: topDimmerID is not null);
    }
}
