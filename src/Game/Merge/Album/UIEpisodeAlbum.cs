namespace Fernwick;

/// <summary>Shows the puzzles of all islands. Opens at the card that was on top last time.
/// If there are new pieces, or that card is locked, opens at the farthest island.</summary>
public sealed class UIEpisodeAlbum : APopup
{
    const float ScrollSeconds = 0.4f;

    UIEpisodeAlbumBoardList _albumBoardList = null!;

    /// <summary>`_upBtn`: button that is shown while there are more puzzles above. `_downBtn`: the same for puzzles below.
    /// Their badges count the unfinished puzzles there.</summary>
    Node _upBtn = null!, _downBtn = null!;
    UINumberBadge _upBtnNumberBadge = null!, _downBtnNumberBadge = null!;

    public override PopupID PopupID => PopupID.EpisodeAlbum;

    protected override void OnUIInit() => _albumBoardList.ScrollView.Moved += _ => RefreshBtnCount();

    protected override void OnUISetInfo()
    {
        _albumBoardList.MakeList(Enumerable.Range(1, Episodes.GetLastEpisodeID() + 1));
        var (player, notes) = (Global.Player!, Global.Notes!);
        var lastTop = notes.albumScrollUnitIndex;
        var staysThere = notes.notShownDirection_EpisodePuzzlePieceList.Count == 0 && lastTop >= 0 && player.IsPuzzleOpen(lastTop + 1);
        var top = staysThere ? lastTop : player.FarthestEpisodeID - 1;
        // The first two cards are visible without scrolling.
        if (top > 1) _albumBoardList.SetFocus(top, 0, 0);
        RefreshBtnCount();
    }

    protected override void OnUIRegainFocus(PopupID fromPopupID)
    {
        _albumBoardList.UpdateInfo();
        RefreshBtnCount();
    }

    protected override void OnUIPop()
    {
        if (Top != Global.Notes!.albumScrollUnitIndex) Global.ChangeNotes(notes => notes.albumScrollUnitIndex = Top);
    }

    /// <summary>Index of the first card that is visible; `Bottom` is the last one.</summary>
    int Top => _albumBoardList.GetIndexAt(0.1f);
    int Bottom => _albumBoardList.GetIndexAt(0.9f) + 1;

    void RefreshBtnCount()
    {
        var (above, below) = (Top, _albumBoardList.GetDataCount() - 1 - Bottom);
        (_upBtn.Active, _downBtn.Active) = (above > 0, below > 0);
        _upBtnNumberBadge.SetNumber(Enumerable.Range(0, above).Count(IsUnfinished));
        _downBtnNumberBadge.SetNumber(Enumerable.Range(Bottom + 1, Math.Max(below, 0)).Count(IsUnfinished));
    }

    // ---- methods for lessons

    public void SetFocusAlbumBoardListByIndex(int index) => _albumBoardList.SetFocus(Math.Clamp(index, 0, _albumBoardList.GetDataCount() - 1));

    /// <summary>Returns null while the card is out of sight.</summary>
    public UIEpisodeAlbumBoardListUnitCell? GetAlbumBoardUnitCell(int episodeID) => _albumBoardList.GetUnit(episodeID - 1);

    // ---- unfinished puzzles

    bool IsUnfinished(int index) =>
        Global.Player is { } player && player.IsPuzzleOpen(_albumBoardList.GetData(index))
            && !player.IsPuzzleCompleteWithFinalReward(_albumBoardList.GetData(index));

    /// <summary>Scrolls to the next unfinished puzzle, or to the end of the list if there is none.</summary>
    void OnBtnUp() => _albumBoardList.MoveTo(Math.Max(Enumerable.Range(0, Top).LastOrDefault(IsUnfinished), 0), ScrollSeconds, 0, 0);

    void OnBtnDown()
    {
        var last = _albumBoardList.GetDataCount() - 1;
        _albumBoardList.MoveTo(Enumerable.Range(Bottom + 1, last - Bottom).FirstOrDefault(IsUnfinished, last), ScrollSeconds, 1, 1);
    }

    void OnBtnGuide() => PopupManager.I.Push(PopupID.EpisodePuzzleGuide);
}

/// <summary>A list of cards, two in each row. Each item is the ID of an episode.</summary>
public sealed class UIEpisodeAlbumBoardList : AUIScrollList<UIEpisodeAlbumBoardListUnitCell, int>;
