namespace Fernwick;

/// <summary>The map with all islands, from the first one at the bottom to the one that is still being made.</summary>
public sealed class UILobbyMapPanel : APanelUnit
{
    /// <summary>Stored with the page: the island to which the map has last moved by itself. The player may have scrolled since.</summary>
    sealed class RoadMapData
    {
        public int ID;
    }

    /// <summary>Distances: from one island up to the next, from the lower edge to the first one, room above the last one,
    /// and from the middle to an island.</summary>
    const float Step = 322, Foot = 520, Head = 320, Side = 280;

    const float JumpSeconds = 0.7f;

    /// <summary>Seconds after the last scroll for which the buttons to both ends are shown.</summary>
    const float OfferSeconds = 3;

    ScrollView _scrollView = null!;
    Node _island = null!, _line = null!, _toFirst = null!, _toLast = null!;
    UIPuzzleBadge _albumBadge = null!;
    readonly List<UIMapIsland> _units = [];
    Routine? _offer;

    public override PanelID PanelID => PanelID.LobbyMap;

    protected override void OnUIInit()
    {
        _scrollView.Moved += _ => OfferJumps();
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
        _albumBadge.SetInfo();
    }

    static int CurrentEpisodeID => Global.Player?.MergeData?.currentEpisodeID ?? 1;

    /// <summary>Puts the player's island into the middle.</summary>
    void SnapFocus()
    {
        SetUnitData(new RoadMapData { ID = CurrentEpisodeID });
        LookAt(CurrentEpisodeID);
    }

    public void LookAt(int episodeID)
    {
        _scrollView.NormalizedPosition = new(0, PositionOf(episodeID));
        _offer?.Stop();
        (_toFirst.Active, _toLast.Active) = (false, false);
    }

    /// <summary>Length of the map beyond its window.</summary>
    float Surplus => Math.Max(_scrollView.Content.Rect!.Size.Y - _scrollView.Node.Rect!.Size.Y, 1);

    /// <summary>Returns the scroll position, from 0 to 1, that has this island in the middle.</summary>
    float PositionOf(int episodeID) =>
        Math.Clamp((Foot + (episodeID - 1) * Step - _scrollView.Node.Rect!.Size.Y / 2) / Surplus, 0, 1);

    // ---- buttons that scroll to the player's island, and from there to the ends

    void OfferJumps()
    {
        var below = _scrollView.NormalizedPosition.Y * Surplus;
        (_toFirst.Active, _toLast.Active) = (below > Step, Surplus - below > Step);
        _offer?.Stop();
        if (Node.IsActive) _offer = StartRoutine(ProcessOffer());
    }

    IEnumerator<Wait> ProcessOffer()
    {
        yield return Wait.Seconds(OfferSeconds);
        (_toFirst.Active, _toLast.Active) = (false, false);
    }

    /// <summary>`direction`: 1 towards the last island, -1 towards the first.</summary>
    void Jump(int direction)
    {
        var (own, way) = (PositionOf(CurrentEpisodeID), (PositionOf(CurrentEpisodeID) - _scrollView.NormalizedPosition.Y) * Surplus);
        _scrollView.ScrollTo(new(0, way * direction > Step / 2 ? own : direction > 0 ? 1 : 0), JumpSeconds);
    }

    void OnBtnFirst() => Jump(-1);
    void OnBtnLast() => Jump(1);
    void OnBtnOpenAlbumPopup() => PopupManager.I.Push(PopupID.EpisodeAlbum);
}
