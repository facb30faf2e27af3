namespace Fernwick;

/// The best players, of the world and of the player's country or region, beside the fair. Without a server they are those of the fair.
public sealed class UILobbyGlobalRankingPanel : APanelUnit
{
    /// What the panel is shorter by while it asks for a nickname, or shows what the player has won.
    const float LengthOfJoin = 276, LengthOfVictories = 226;

    UIRankingBoard _board = null!;

    /// The world, and the player's country.
    UITabController _tabs = null!;

    /// On the sheet while no list is known: that it is on its way, or why there is none.
    Node _waiting = null!, _empty = null!;
    Text _emptyText = null!;

    /// Who has no nickname can choose one here.
    Node _join = null!;

    /// Who the others are, as long as no real player is among them and nothing else stands there.
    Node _animals = null!;
    UIVictories _victories = null!;
    UIPanel _panel = null!;
    readonly List<Text> _worldTexts = [], _countryTypeTexts = [];
    readonly List<Image> _worldIcons = [];
    bool _isWorld = true;
    int _autoPlayCounter = -1;

    public override PanelID PanelID => PanelID.LobbyRank;

    GlobalRanking Ranking => _isWorld ? Global.ContestManager.WorldRanking : Global.ContestManager.CountryRanking;

    protected override void OnUIInit() => _tabs.OnTabChanged += index => Select(index == 0);

    protected override void OnUISetInfo()
    {
        foreach (var text in _countryTypeTexts) text.Value = GlobalRanking.RegionName;
        var isAlone = CloudLink.I is { IsAlone: true };
        foreach (var text in _worldTexts) text.Key = isAlone ? "contest.regulars" : "contest.world";
        foreach (var icon in _worldIcons) icon.Picture = Picture.Get(isAlone ? "icons/team" : "icons/world");
        ShowRanking(false);
    }

    protected override void OnUIPanelMovedFromOtherPanel(PanelID prevPanelID) => Select(true);

    protected override void OnUIRegainFocus(PopupID fromPopupID)
    {
        if (fromPopupID == PopupID.NickName) Select(_isWorld);
    }

    void OnBtnNickName() => PopupManager.I.Push(PopupID.NickName);

    /// Looks at both lists by turns, and then leaves the page to do what it does.
    protected override bool OnPlayAuto(AutoPlayData autoPlayData)
    {
        _autoPlayCounter = (_autoPlayCounter + 1) % 3;
        if (_autoPlayCounter < 2) Select(_autoPlayCounter == 1);
        return _autoPlayCounter < 2;
    }

    void Select(bool isWorld)
    {
        _isWorld = isWorld;
        _tabs.Select(isWorld ? 0 : 1);
        ShowRanking(false);
        Ranking.Fetch(FetchData.AfterLevel, isKnown =>
        {
            if (!this.Exists() || _isWorld != isWorld) return;
            if (isKnown) ShowRanking(true);
            else if (_waiting.Active) ShowWord("league.progress_toast_connection");
            else ToastManager.I.Warn(StringDataManager.I.GetString("league.progress_toast_connection"));
        });
    }

    /// Behind the best, nobody's place is known.
    bool IsKnown(int rank) => rank > 0 && rank <= Ranking.MostPlaces;

    void ShowWord(string textID) => (_waiting.Active, _empty.Active, _emptyText.Key) = (false, true, textID);

    /// Since the last look the player may have climbed.
    void ShowRanking(bool isNew)
    {
        if (Global.Player is not { } player || Global.Notes is not { } notes) return;
        var standings = Ranking.GetStandings(player);
        var me = standings.Find(static row => row.IsMe);
        (_waiting.Active, _empty.Active) = (standings.Count == 0, false);
        if (isNew && standings.Count == 0) ShowWord("contest.nobody");
        _join.Active = player.IsOpenContents(ContentsOpenType.PonyRace) && !player.Contests.HasNickName();
        var hasWon = _victories.Node.Active = _victories.SetInfo(player.Contests) && !_join.Active;
        _animals.Active = CloudLink.I is { IsAlone: true } && !_join.Active && !hasWon;
        _panel.Stretch(_join.Active || _animals.Active ? -LengthOfJoin : hasWon ? -LengthOfVictories : 0);
        var seen = _isWorld ? notes.worldRankingLastShownRanking : notes.countryRankingLastShownRanking;
        _board.SetInfo(standings, me is null ? null : me with
        {
            Next = GlobalRanking.DescribeNext(player, standings),
            Climbed = isNew && IsKnown(seen) && IsKnown(me.Rank) ? seen - me.Rank : 0,
        });
        if (!isNew || me is null) return;
        if (seen > me.Rank) _board.ShowWay(seen);
        Global.ChangeNotes(changed =>
        {
            if (_isWorld) changed.worldRankingLastShownRanking = me.Rank;
            else changed.countryRankingLastShownRanking = me.Rank;
        });
    }
}
