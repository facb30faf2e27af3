namespace Fernwick;

/// Every level is won, and more are being built. Meanwhile there may be others elsewhere at the fair.
public sealed class UIComingSoon : APopup
{
    /// Hears whether the player wants to go there; none while there is nowhere to go.
    public sealed record Param(Action<bool>? onResult);

    Node _meanwhile = null!, _join = null!, _ok = null!;
    UIPanel _panel = null!;

    /// What the panel is shorter by then.
    float _lengthOfMeanwhile = 130;
    bool _result;

    public override PopupID PopupID => PopupID.ComingSoon;

    Action<bool>? OnResult => (GetParam() as Param)?.onResult;

    protected override void OnUISetInfo()
    {
        var leadsOn = OnResult is not null;
        (_meanwhile.Active, _join.Active, _ok.Active) = (leadsOn, leadsOn, !leadsOn);
        _panel.Stretch(leadsOn ? 0 : -_lengthOfMeanwhile);
    }

    protected override void OnUIPush() => _result = false;

    void OnBtnJoin()
    {
        _result = true;
        Pop();
    }

    protected override void OnUIPop() => OnResult?.Invoke(_result);

    protected override bool OnPlayAuto(AutoPlayData autoPlayData)
    {
        if (OnResult is null) return base.OnPlayAuto(autoPlayData);
        OnBtnJoin();
        return true;
    }
}

/// The same on the island, which has no other levels to offer.
public sealed class UIComingSoonInMerge : APopup
{
    public override PopupID PopupID => PopupID.ComingSoonInMerge;

    void OnBtnConfirm() => Pop();
}
