namespace Fernwick;

/// <summary>The inbox. Lives from letters wait here until the player needs them; players who have won all levels get tickets.</summary>
public sealed class UILobbyInboxPanel : APanelUnit
{
    UISurplusLifeList _surplusLifeList = null!;
    UITicketsInboxList _surplusTicketList = null!;
    UINumberBadge _countText = null!;
    Node _hint = null!;
    Text _hintText = null!, _emptyText = null!;

    /// <summary>All pictures of a life. They show a ticket to players who have won all levels.</summary>
    readonly List<Image> _fareImages = [];
    Emitter _fareRain = null!;

    /// <summary>Says what happens to further letters if the inbox is full, or if the player has no use for them.</summary>
    Node _overflow = null!;
    Image _overflowImage = null!;
    Text _overflowText = null!;

    LevelFare _fare = LevelFare.Life;

    /// <summary>Letters that there was room for when the host's words were last updated.</summary>
    int _usable;

    /// <summary>Places for letters, shown if all letters fit without scrolling.</summary>
    Node _places = null!;

    /// <summary>Button to the fair tasks, the last of which sends a letter. Hidden from players who have to wait for new tasks.</summary>
    Node _tasks = null!;

    public override PanelID PanelID => PanelID.LobbyInbox;

    ASurplusList List => _fare == LevelFare.Life ? _surplusLifeList : _surplusTicketList;

    protected override void OnUIInit()
    {
        _surplusLifeList.Changed += UpdateHint;
        _surplusTicketList.Changed += UpdateHint;
    }

    protected override void OnUISetInfo() => SetInfo();
    protected override void OnUIRecover(PageID fromPageID) => SetInfo();

    /// <summary>Updates the inbox, because the popup above may have taken some letters.</summary>
    protected override void OnUIRegainFocus(PopupID fromPopupID) => SetInfo();

    protected override void OnUIPanelGainFocus() => SetInfo();

    protected override void OnUIPanelLoseFocus()
    {
        List.Close();
        if (Global.Player is { } player && FindAllUnread(player).MaxBy(static letter => letter.addedTicks) is { } newest)
            Global.ChangeNotes(notes => notes.readLetterTicks = newest.addedTicks);
    }

    /// <summary>Returns the newest unread letter that somebody has written, or null.</summary>
    public static PlayerRecord.SurplusData? FindUnread(PlayerView player) => FindAllUnread(player)
        .Where(static letter => Letters.FindTextID(letter.source ?? "", letter.number) is not null).MaxBy(static letter => letter.addedTicks);

    static IEnumerable<PlayerRecord.SurplusData> FindAllUnread(PlayerView player) =>
        (player.Record.FareInLetters.Inbox(player.Record) ?? []).Concat(player.Record.openedLetters).Where(Global.Notes!.IsUnread);

    void SetInfo()
    {
        if (Global.Player is not { } player) return;
        _fare = player.Record.FareInLetters;
        ShowFare();
        List.SetInfo();
        foreach (var sender in Node.FindAll<UILifeSender>(true)) sender.SetInfo(player);
        _tasks.Active = !player.IsOpenContents(ContentsOpenType.BasicMission) || BasicMissionChain.IsOn(player);
        UpdateHint();
    }

    void ShowFare()
    {
        var isLives = _fare == LevelFare.Life;
        var picture = Picture.Get(isLives ? "ui/heart" : "ui/ticket");
        foreach (var image in _fareImages) image.Picture = picture;
        _fareRain.Pictures = [picture];
        _overflowImage.Picture = Picture.Get(isLives ? "rewards/unlimited_hearts" : "rewards/unlimited_tickets");
        (_surplusLifeList.Node.Active, _surplusTicketList.Node.Active) = (isLives, !isLives);
        var what = isLives ? "lives" : "tickets";
        _emptyText.Key = _fare.IsFree(Global.Player!) ? $"inbox.{what}_free" : $"inbox.win_{what}";
    }

    void UpdateHint()
    {
        var (count, all, what) = (List.CountClosed(), List.GetDataCount(), _fare == LevelFare.Life ? "lives" : "tickets");
        _hint.Active = all > 0;
        _places.Active = all > 0 && all <= _places.Children.Length;
        _countText.SetNumber(count);
        _usable = _fare.CountUsable(Global.Player);
        var hasPlenty = Global.Player?.Record.HasPlentyOf(_fare.Unlimited) is true;
        _hintText.Value = _usable > 0 ? StringDataManager.I.GetString("inbox.room")
            : Global.Player is { } player && _fare.IsFree(player) ? StringDataManager.I.GetString($"inbox.{what}_free")
            : count == 0 ? StringDataManager.I.GetString("inbox.all_opened") : StringDataManager.I.GetString($"inbox.{what}_wait", count);
        // Hide the text about a full inbox if letters can be taken as energy: the letters say so themselves.
        _overflow.Active = hasPlenty ? all > 0 : _usable == 0 && count >= _fare.InboxMax && !List.CanSwap;
        _overflowText.Value = hasPlenty ? StringDataManager.I.GetString("inbox.plenty")
            : StringDataManager.I.GetString($"inbox.{what}_full", _fare.MinutesForSurplus);
    }

    /// <summary>Updates the host's words when lives are lost or come back.</summary>
    protected override void OnUpdate()
    {
        if (_fare.CountUsable(Global.Player) != _usable) UpdateHint();
    }

    void OnBtnAll() => List.SwapAll();
    void OnBtnSender() => World.Root.Find<ForestLeagueStep>()?.OnBtn();
    void OnBtnTasks() => World.Root.Find<UIBasicMissionIcon>()?.OnBtn();
}
