namespace Fernwick;

/// The best players, of the world and of the region, beside the fair.
public sealed class UILobbyGlobalRankingPanel : APanelUnit
{
    UIScrollRankingList _globalLeaderBoardList = null!;
    Node _selectWorldButton = null!, _unSelectWorldButton = null!, _selectCountryButton = null!, _unSelectCountryButton = null!, _empty = null!;
    readonly List<Text> _countryTypeTexts = [];
    bool _isWorld = true;

    public override PanelID PanelID => PanelID.LobbyRank;

    GlobalRanking Ranking => _isWorld ? Global.MultiPlayManager.WorldRanking : Global.MultiPlayManager.CountryRanking;

    protected override void OnUISetInfo()
    {
        foreach (var text in _countryTypeTexts) text.Value = GlobalRanking.RegionName;
        ShowRanking(false);
    }

    protected override void OnUIPanelMovedFromOtherPanel(PanelID prevPanelID)
    {
        Select(true);
        if (Global.ServerUserInfo is { } player && player.IsOpenContents(ContentsOpenType.PonyRace) && !player.multiPlayInfo.HasNickName())
            ToastManager.I.Show(StringDataManager.I.GetString("common.no_nickname_leaderboard"));
    }

    void OnBtnSetWorldRankingUI() => Select(true);
    void OnBtnSetCountryRankingUI() => Select(false);

    void Select(bool isWorld)
    {
        _isWorld = isWorld;
        ShowRanking(false);
        Ranking.Fetch(FetchData.AfterLevel, isKnown =>
        {
            if (!this.Exists() || _isWorld != isWorld) return;
            if (isKnown) ShowRanking(true);
            else ToastManager.I.Show(StringDataManager.I.GetString("league.progress_toast_connection"));
        });
    }

    /// Since the last look the player may have climbed.
    void ShowRanking(bool isNew)
    {
        (_selectWorldButton.Active, _unSelectWorldButton.Active, _selectCountryButton.Active, _unSelectCountryButton.Active) =
            (_isWorld, !_isWorld, !_isWorld, _isWorld);
        if (Global.ServerUserInfo is not { } player || Global.UserInfo is not { } user) return;
        var standings = Ranking.GetStandings(player);
        var me = standings.Find(static row => row.IsMe);
        _empty.Active = isNew && standings.Count == 0;
        _globalLeaderBoardList.SetInfo(standings, me);
        if (!isNew || me is null) return;
        var seen = _isWorld ? user.worldRankingLastShownRanking : user.countryRankingLastShownRanking;
        if (seen > me.Rank) _globalLeaderBoardList.ShowClimb(seen);
        Global.ChangeUserInfo(changed =>
        {
            if (_isWorld) changed.worldRankingLastShownRanking = me.Rank;
            else changed.countryRankingLastShownRanking = me.Rank;
        });
    }
}
