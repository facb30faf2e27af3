namespace Fernwick;

/// <summary>The inbox for lives as a popup, for screens that can't lead to the one beside the fair.</summary>
public sealed class UISurplusHeart : APopup
{
    UISurplusLifeList _surplusHeartList = null!;

    public override PopupID PopupID => PopupID.LivesInBox;

    protected override void OnUISetInfo() => _surplusHeartList.SetInfo();
    protected override void OnUIPush() => TopBar.I?.ShowManually(this, CurrencyType.Life);

    protected override void OnUIPop()
    {
        _surplusHeartList.Close();
        TopBar.I?.UpdateByCurrentPage();
    }

    void OnBtnAll() => _surplusHeartList.SwapAll();
}
