namespace Fernwick;

/// Says that every level is won and that more are being built. May lead to other levels at the fair.
public sealed class UIComingSoon : APopup
{
    /// `onResult`: gets true if the player wants to go to the other levels; null if there are none.
    public sealed record Param(Action<bool>? onResult);

    Node _meanwhile = null!, _join = null!, _ok = null!;
    UIPanel _panel = null!;

    /// Length that the panel loses if there are no other levels.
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

/// Says on the island that every level is won and that more are being built.
public sealed class UIComingSoonInMerge : APopup
{
    public override PopupID PopupID => PopupID.ComingSoonInMerge;

    void OnBtnConfirm() => Pop();
}
