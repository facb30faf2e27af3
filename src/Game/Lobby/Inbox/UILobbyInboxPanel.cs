namespace Fernwick;

/// Lives that had no room wait here until the player needs them.
public sealed class UILobbyInboxPanel : APanelUnit
{
    UISurplusHeartList _surplusHeartList = null!;
    UINumberBadge _countText = null!;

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

    void UpdateCount() => _countText.SetNumber(_surplusHeartList.GetDataCount());
}
