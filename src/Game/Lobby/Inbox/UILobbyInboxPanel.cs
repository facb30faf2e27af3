namespace Fernwick;

/// Lives that had no room wait here until the player needs them.
public sealed class UILobbyInboxPanel : APanelUnit
{
    UISurplusLifeList _surplusLifeList = null!;
    UINumberBadge _countText = null!;
    Node _hint = null!;

    /// What the sheet holds without scrolling.
    Node _places = null!;

    /// Who sends the next life. The league does, once it is open.
    UIButton _sender = null!;
    Node _letter = null!;
    Text _lockedText = null!;

    public override PanelID PanelID => PanelID.LobbyInbox;

    protected override void OnUIInit() => _surplusLifeList.Changed += UpdateHint;
    protected override void OnUISetInfo() => SetInfo();
    protected override void OnUIPanelGainFocus() => SetInfo();
    protected override void OnUIRecover(PageID fromPageID) => SetInfo();

    void SetInfo()
    {
        if (Global.Player is not { } player) return;
        _surplusLifeList.SetInfo();
        _letter.Active = _sender.Interactable = player.IsOpenContents(ContentsOpenType.ForestLeague);
        _lockedText.Value = _letter.Active ? ""
            : StringDataManager.I.GetString("common.unlocks_at_level", DataManager.I.GetContentsOpenLevel(ContentsOpenType.ForestLeague));
        UpdateHint();
    }

    void UpdateHint()
    {
        var count = _surplusLifeList.GetDataCount();
        _hint.Active = count > 0;
        _places.Active = count > 0 && count <= _places.Children.Length;
    }

    protected override void OnUpdate() => _countText.SetNumber(LevelFare.Life.CountUsable(Global.Player));

    void OnBtnSender() => World.Root.Find<ForestLeagueStep>()?.OnBtn();
}
