namespace Fernwick;

/// <summary>A card of the album: the puzzle of an episode, or what the player must do to reach that episode.</summary>
public sealed class UIEpisodeAlbumBoardListUnitCell : AUIScrollListUnit<int>
{
    UIEpisodePuzzleBoard _board = null!;
    UIEpisodePuzzleSticker _sticker = null!;
    UIEpisodePuzzleProgressInfo _progressInfo = null!;
    UINumberBadge _newPieceBadge = null!;
    UIIslandStars _stars = null!;
    UINoticeBadge _state = null!;
    Text _islandNumberText = null!, _islandNameText = null!, _islandLockText = null!;
    Node _mist = null!, _lock = null!, _loose = null!, _golden = null!;

    /// <summary>Number of pieces that the player has seen, but not put into place yet.</summary>
    Text _looseText = null!;
    Image _island = null!;
    int _id;

    protected override void OnSetInfo(int ID)
    {
        _id = ID;
        var player = Global.Player!;
        var status = player.GetPuzzleStatus(ID, Episodes.GetLastEpisodeID());
        var (isOpen, isClear) = (status is PuzzleStatus.InProgress or PuzzleStatus.Clear, status == PuzzleStatus.Clear);
        (_board.Node.Active, _mist.Active, _lock.Active) = (isOpen, !isOpen, status == PuzzleStatus.Lock);
        (_sticker.Node.Active, _progressInfo.Node.Active, _islandLockText.Node.Active) = (isClear, isOpen && !isClear, !isOpen);
        _state.SetActive(isClear);
        _state.SetInfo(StringDataManager.I.GetString("common.button_completed"), UINoticeBadge.NoticeType.Checked);
        _islandNumberText.Value = status == PuzzleStatus.ComingSoon ? "" : StringDataManager.I.GetString("common.episode_param", ID);
        _islandNameText.Value = StringDataManager.I.GetString(status == PuzzleStatus.ComingSoon
            ? "common.coming_soon_exclamation" : $"episode_roadmap.page.main.{ID}.0.title.island_name");
        _stars.SetInfo(ID);
        _golden.Active = isClear && player.Record.CountIslandStars(ID) > 0;

        var newPieces = ID == player.FarthestEpisodeID ? Global.Notes!.notShownDirection_EpisodePuzzlePieceList : [];
        _newPieceBadge.SetNumber(newPieces.Count);
        var loose = isOpen ? player.GetEpisodePuzzleData(ID)!.CountLoosePieces() : 0;
        _loose.Active = loose > 0 && newPieces.Count == 0;
        _looseText.SetNumber(loose);
        if (isOpen) _board.SetInfo(ID, newPieces);
        if (isClear) _sticker.SetInfo(ID);
        else if (isOpen) _progressInfo.SetInfo(ID);
        if (isOpen) return;
        _island.Picture = Picture.Get(UINewEpisode.PictureOf(ID, true));
        _islandLockText.Value = status != PuzzleStatus.Lock && EpisodeRules.CanBuildAgain(player.Record) ? "" : Episodes.GetWayToEpisode(ID);
    }

    protected override void OnRemoved() => _board.Clear();

    void OnBtnOpenPuzzle()
    {
        if (Global.Player!.IsPuzzleOpen(_id)) PopupManager.I.Push(PopupID.EpisodePuzzle, _id);
        else if (EpisodeRules.CanBuildAgain(Global.Player.Record))
        {
            PopupManager.I.Pop();
            UIEpisodeIslandView.OpenChoice();
        }
        else UIMsgModeless.Show(Episodes.DescribeClosed(_id), _islandNameText.Node, DirectionFlag.Top, $"{nameof(UIEpisodeAlbum)}_{_id}");
    }
}
