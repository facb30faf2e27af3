namespace Fernwick;

/// <summary>Says that every level is won and that more are being built. May lead to other levels at the fair.</summary>
public sealed class UIComingSoon : APopup
{
    /// <summary>`onResult`: gets true if the player wants to go to the other levels; null if there are none.</summary>
    public sealed record Param(Action<bool>? onResult);

    Node _meanwhile = null!, _join = null!, _ok = null!;
    UIPanel _panel = null!;

    /// <summary>Length that the panel loses if there are no other levels.</summary>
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

/// <summary>Says on the island that every level is won and that more are being built.</summary>
public sealed class UIComingSoonInMerge : APopup
{
    public override PopupID PopupID => PopupID.ComingSoonInMerge;

    void OnBtnConfirm() => Pop();
}
