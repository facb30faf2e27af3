namespace Fernwick;

/// Lives that had no room wait here until the player needs them.
public sealed class UILobbyInboxPanel : APanelUnit
{
    UISurplusLifeList _surplusLifeList = null!;
    UINumberBadge _countText = null!;
    Node _hint = null!;

    /// What the sheet holds without scrolling.
    Node _places = null!;

    /// They send a life with the last one. Who has filled them all waits for the next.
    Node _tasks = null!;

    public override PanelID PanelID => PanelID.LobbyInbox;

    protected override void OnUIInit() => _surplusLifeList.Changed += UpdateHint;
    protected override void OnUISetInfo() => SetInfo();
    protected override void OnUIPanelGainFocus() => SetInfo();
    protected override void OnUIRecover(PageID fromPageID) => SetInfo();

    void SetInfo()
    {
        if (Global.Player is not { } player) return;
        _surplusLifeList.SetInfo();
        foreach (var sender in Node.FindAll<UILifeSender>(true)) sender.SetInfo(player);
        _tasks.Active = !player.IsOpenContents(ContentsOpenType.BasicMission) || BasicMissionChain.IsOn(player);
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
    void OnBtnTasks() => World.Root.Find<UIBasicMissionIcon>()?.OnBtn();
}
