namespace Fernwick;

/// Lives that had no room, where the fair's inbox can't be reached.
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
