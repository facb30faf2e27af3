namespace Fernwick;

/// Where the journey goes: all islands, from the first one at the bottom to the one that is still being made.
public sealed class UILobbyMapPanel : APanelUnit
{
    /// What the map keeps with the page: the island that it has shown last by itself. From there the player may have looked elsewhere.
    sealed class RoadMapData
    {
        public int ID;
    }

    /// From one island up to the next, and from the lower edge to the first.
    const float Step = 322, Foot = 520, Head = 320, Side = 280;

    const float JumpSeconds = 0.7f;

    ScrollView _scrollView = null!;
    Node _island = null!, _line = null!, _toFirst = null!, _toLast = null!;
    UINumberBadge _albumAlertBadge = null!;
    readonly List<UIMapIsland> _units = [];

    public override PanelID PanelID => PanelID.LobbyMap;

    protected override void OnUIInit()
    {
        _scrollView.Moved += _ => ShowJumps();
        var count = Episodes.GetLastEpisodeID() + 1;
        _scrollView.Content.Rect!.Size = new(_scrollView.Content.Rect.Size.X, Foot + (count - 1) * Step + Head + 144);
        for (var id = 1; id <= count; id++)
        {
            var place = new Vector2(id % 2 == 1 ? Side : -Side, Foot + (id - 1) * Step);
            var island = _island.Copy();
            (island.Active, island.Rect!.AnchoredPosition) = (true, place);
            _units.Add(island.Require<UIMapIsland>());
            if (id == count) break;
            var line = _line.Copy();
            (line.Active, line.Rect!.AnchoredPosition, line.Scale) = (true, new(0, place.Y + 96), new(id % 2 == 1 ? -1 : 1, 1));
        }
    }

    protected override void OnUISetInfo()
    {
        UpdateInfo();
        SnapFocus();
    }

    protected override void OnUIPanelGainFocus()
    {
        UpdateInfo();
        if (GetUnitData() is not RoadMapData data || data.ID != CurrentEpisodeID) SnapFocus();
    }

    protected override void OnUIRegainFocus(PopupID fromPopupID) => UpdateInfo();

    void UpdateInfo()
    {
        for (var i = 0; i < _units.Count; i++) _units[i].SetInfo(i + 1);
        _albumAlertBadge.SetNumber(Global.Notes?.notShownDirection_EpisodePuzzlePieceList.Count ?? 0);
    }

    static int CurrentEpisodeID => Global.Player?.MergeData?.currentEpisodeID ?? 1;

    /// Puts the player's island into the middle.
    void SnapFocus()
    {
        SetUnitData(new RoadMapData { ID = CurrentEpisodeID });
        LookAt(CurrentEpisodeID);
    }

    public void LookAt(int episodeID)
    {
        var surplus = _scrollView.Content.Rect!.Size.Y - _scrollView.Node.Rect!.Size.Y;
        var below = Foot + (episodeID - 1) * Step - _scrollView.Node.Rect.Size.Y / 2;
        _scrollView.NormalizedPosition = new(0, surplus <= 0 ? 0 : Math.Clamp(below / surplus, 0, 1));
        ShowJumps();
    }

    /// Only to an end that is out of sight.
    void ShowJumps()
    {
        var surplus = _scrollView.Content.Rect!.Size.Y - _scrollView.Node.Rect!.Size.Y;
        var below = _scrollView.NormalizedPosition.Y * surplus;
        (_toFirst.Active, _toLast.Active) = (below > Step, surplus - below > Step);
    }

    void OnBtnFirst() => _scrollView.ScrollTo(Vector2.Zero, JumpSeconds);
    void OnBtnLast() => _scrollView.ScrollTo(Vector2.UnitY, JumpSeconds);

    void OnBtnOpenAlbumPopup() => PopupManager.I.Push(PopupID.EpisodeAlbum);
}
