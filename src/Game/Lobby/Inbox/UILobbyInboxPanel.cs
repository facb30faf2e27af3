namespace Fernwick;

/// Lives that had no room wait here until the player needs them.
public sealed class UILobbyInboxPanel : APanelUnit
{
    UISurplusHeartList _surplusHeartList = null!;
    UINumberBadge _countText = null!;
    Node _hint = null!;

    public override PanelID PanelID => PanelID.LobbyInbox;

    protected override void OnUIInit() => _surplusHeartList.Changed += UpdateCount;
    protected override void OnUISetInfo() => SetInfo();
    protected override void OnUIPanelGainFocus() => SetInfo();
    protected override void OnUIRecover(PageID fromPageID) => SetInfo();

    void SetInfo()
    {
        if (Global.ServerUserInfo is null) return;
        _surplusHeartList.SetInfo();
        UpdateCount();
    }

    void UpdateCount()
    {
        var count = _surplusHeartList.GetDataCount();
        _countText.SetNumber(count);
        _hint.Active = count > 0;
    }
}
