namespace Fernwick;

/// Lives that had no room wait here until the player needs them.
public sealed class UILobbyInboxPanel : APanelUnit
{
    UISurplusLifeList _surplusLifeList = null!;
    UINumberBadge _countText = null!;
    Node _hint = null!;
    Text _hintText = null!, _emptyText = null!;

    /// What becomes of further lives when no more can wait.
    Node _overflow = null!;
    Text _overflowText = null!;

    /// So many of them could be taken when the host last spoke.
    int _usable;

    /// What the sheet holds without scrolling.
    Node _places = null!;

    /// They send a life with the last one. Who has filled them all waits for the next.
    Node _tasks = null!;

    public override PanelID PanelID => PanelID.LobbyInbox;

    protected override void OnUIInit() => _surplusLifeList.Changed += UpdateHint;
    protected override void OnUISetInfo() => SetInfo();
    protected override void OnUIRecover(PageID fromPageID) => SetInfo();

    protected override void OnUIPanelGainFocus()
    {
        SetInfo();
        if (CountUnread(Global.Player) > 0)
            Global.ChangeNotes(static notes => notes.readLetterTicks = Global.Player!.SurplusLifeDataList.Max(static letter => letter.addedTicks));
    }

    /// Those that came since the player last looked.
    public static int CountUnread(PlayerView? player) =>
        player?.SurplusLifeDataList.Count(static letter => letter.addedTicks > Global.Notes!.readLetterTicks) ?? 0;

    void SetInfo()
    {
        if (Global.Player is not { } player) return;
        _surplusLifeList.SetInfo();
        _emptyText.Key = player.Record.NeedsLives ? "inbox.win_lives" : "inbox.win_tickets";
        foreach (var sender in Node.FindAll<UILifeSender>(true)) sender.SetInfo(player);
        _tasks.Active = !player.IsOpenContents(ContentsOpenType.BasicMission) || BasicMissionChain.IsOn(player);
        UpdateHint();
    }

    void UpdateHint()
    {
        var count = _surplusLifeList.GetDataCount();
        _hint.Active = count > 0;
        _places.Active = count > 0 && count <= _places.Children.Length;
        _countText.SetNumber(count);
        _usable = LevelFare.Life.CountUsable(Global.Player);
        _hintText.Value = _usable > 0 ? StringDataManager.I.GetString("inbox.lives_room", _usable)
            : StringDataManager.I.GetString("inbox.lives_wait", count);
        _overflow.Active = _usable == 0 && count >= LevelFare.Life.InboxMax;
        _overflowText.Value = StringDataManager.I.GetString("inbox.lives_full", LevelFare.Life.MinutesForSurplus);
    }

    /// A life may be lost, or grow, while the player looks.
    protected override void OnUpdate()
    {
        if (LevelFare.Life.CountUsable(Global.Player) != _usable) UpdateHint();
    }

    void OnBtnSender() => World.Root.Find<ForestLeagueStep>()?.OnBtn();
    void OnBtnTasks() => World.Root.Find<UIBasicMissionIcon>()?.OnBtn();
}
