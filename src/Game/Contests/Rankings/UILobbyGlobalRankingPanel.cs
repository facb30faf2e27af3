namespace Fernwick;

/// <summary>The panel with the rankings of the world and of the player's country or region. Without a server, all other players in these rankings are
/// invented.</summary>
public sealed class UILobbyGlobalRankingPanel : APanelUnit
{
    /// <summary>Height that the panel loses. `LengthOfJoin`: while it asks for a nickname, or explains the other players. `LengthOfVictories`: while
    /// it shows the player's victories.</summary>
    const float LengthOfJoin = 276, LengthOfVictories = 226;

    UIRankingBoard _board = null!;

    /// <summary>The tabs for the world and for the player's country.</summary>
    UITabController _tabs = null!;

    /// <summary>Shown while no list is known: it is being downloaded, or `_emptyText` says why there is none.</summary>
    Node _waiting = null!, _empty = null!;
    Text _emptyText = null!;

    /// <summary>Lets players without a nickname choose one.</summary>
    Node _join = null!;

    /// <summary>Explains the other players in the list. Shown if all of them are invented, and if there is room.</summary>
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

    /// <summary>Opens both lists in turn, and then returns false, so that the automatic player goes on to the next screen.</summary>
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

    /// <summary>False for players behind the list, whose place is unknown.</summary>
    bool IsKnown(int rank) => rank > 0 && rank <= Ranking.MostPlaces;

    void ShowWord(string textID) => (_waiting.Active, _empty.Active, _emptyText.Key) = (false, true, textID);

    /// <summary>`isNew`: true once the list is up to date. Then the panel shows how the player's place has changed since the last look.</summary>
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
