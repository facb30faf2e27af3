namespace Fernwick;

/// <summary>The puzzle of one episode, with the rewards for pieces in place. Its parameter is the ID of the episode.</summary>
public sealed class UIEpisodePuzzle : APopup
{
    const string DimmerID = "UIEpisodePuzzle.";

    /// <summary>Seconds until the popup has opened.</summary>
    const float FirstDelay = 0.35f;

    Text _episodeTitle = null!, _episodeText = null!;
    UIEpisodePuzzleBoard _puzzleBoard = null!;
    UIEpisodePuzzleProgressInfo _progressInfo = null!;
    UIEpisodePuzzleSticker _sticker = null!;
    ClipPlayer _clearShow = null!;

    /// <summary>Kind of box for each of the rewards.</summary>
    readonly List<RewardBoxType> _rewardBoxTypes = [];

    /// <summary>Frame around the picture of an island that was built again.</summary>
    Node _golden = null!;

    /// <summary>Point from which new pieces come.</summary>
    Node _pieceSource = null!;

    /// <summary>`_inProgress`: parts that are shown until the puzzle is finished. `_clear`: parts that are shown afterwards.</summary>
    Node _inProgress = null!, _clear = null!;

    /// <summary>`_swapHint`: says how to move pieces. `_mergeHint`: says where to find more pieces.</summary>
    Node _swapHint = null!, _mergeHint = null!;

    public override PopupID PopupID => PopupID.EpisodePuzzle;

    int EpisodeID => (int)GetParam()!;
    bool IsClear => Global.Player!.IsPuzzleCompleteWithFinalReward(EpisodeID);

    protected override void OnUIInit()
    {
        _puzzleBoard.Fitted += _progressInfo.CountPiece;
        _puzzleBoard.Moved += response =>
        {
            ShowHints(response.puzzlePieceIndexListInCell, false);
            ShowProgress(response.achievedRewardIDList, []);
        };
    }

    protected override void OnUISetInfo()
    {
        _episodeTitle.Value = StringDataManager.I.GetString($"episode_puzzle.popup.main.{EpisodeID}.0.title.memory");
        _episodeText.Value = StringDataManager.I.GetString($"episode_puzzle.popup.main.{EpisodeID}.0.desc.memory");
    }

    protected override void OnUIEnable()
    {
        ShowClear(IsClear);
        if (IsClear) _puzzleBoard.SetInfo(EpisodeID, []);
        else ProtocolManager.I.Ask<APuzzleProtocol.ResponseParam>(ProtocolID.EpisodePuzzleOpen,
            new APuzzleProtocol.RequestParam { episodePuzzleID = EpisodeID }, OnOpened);
    }

    /// <summary>Action that puts the last piece into place before the popup closes, so that the player doesn't miss the last reward.</summary>
    protected override Action? ClaimResult => _puzzleBoard.HasLastPiece ? _puzzleBoard.FitLastPiece : null;

    protected override void OnUIPop() => _puzzleBoard.Clear();

    void ShowClear(bool isClear)
    {
        (_inProgress.Active, _clear.Active, _sticker.Node.Active) = (!isClear, isClear, isClear);
        _golden.Active = isClear && Global.Player!.Record.CountIslandStars(EpisodeID) > 0;
        if (isClear) _sticker.SetInfo(EpisodeID);
    }

    void OnOpened(APuzzleProtocol.ResponseParam response)
    {
        List<int> newPieces = Global.Player!.FarthestEpisodeID == EpisodeID
            ? [.. Global.Notes!.notShownDirection_EpisodePuzzlePieceList.Intersect(response.puzzlePieceIndexListInCell)] : [];
        _puzzleBoard.SetInfo(EpisodeID, newPieces);
        ShowHints(response.puzzlePieceIndexListInCell, newPieces.Count > 0);
        _progressInfo.SetInfo(EpisodeID, newPieces.Count(piece => response.puzzlePieceIndexListInCell[piece] == piece),
            response.achievedRewardIDList);
        ShowProgress(response.achievedRewardIDList, newPieces);
    }

    /// <summary>Shows only hints that help now. `pieceInCell`: index of the piece in each cell.</summary>
    void ShowHints(List<int> pieceInCell, bool hasNewPieces)
    {
        _swapHint.Active = hasNewPieces || pieceInCell.Where(static (piece, cell) => piece >= 0 && piece != cell).Any();
        _mergeHint.Active = pieceInCell.Contains(Numbers.InvalidIndex);
    }

    /// <summary>Shows new pieces first, then the rewards that they have brought.</summary>
    void ShowProgress(List<int> rewardIDs, List<int> newPieces)
    {
        if (rewardIDs is [.., not 0]) TellCompleted();
        Wait shown = StartRoutine(ProcessProgress(newPieces, rewardIDs.Exists(static id => id != 0)));
        for (var i = 0; i < rewardIDs.Count; i++)
        {
            if (DataManager.I.GetRewardData(rewardIDs[i]) is not { } reward) continue;
            var isLast = i == rewardIDs.Count - 1;
            var title = StringDataManager.I.GetString(isLast ? "common.grand_reward_exclamation" : "common.reward_title");
            // Only the last reward has a button to claim it, so that the others don't interrupt the player.
            shown = UIReward.Show(title, reward, new()
            {
                Box = _rewardBoxTypes[i],
                After = shown,
                IsClaimed = !isLast,
                DressBox = isLast ? UIReward.Celebrate : null,
            });
        }
    }

    /// <summary>Called when all pieces are in place, after a move or because the last one fell into its own cell.</summary>
    void TellCompleted()
    {
        PuzzleLogs.SendCompleteEpisodePuzzleLog(EpisodeID);
        EventManager.I.CallEvent(new EventParam.PuzzleCompleted(EpisodeID));
    }

    IEnumerator<Wait> ProcessProgress(List<int> newPieces, bool isRewarded)
    {
        if (newPieces.Count > 0)
        {
            using (TopDimmer.I.Hold(DimmerID)) yield return Wait.For(ProcessGetPieces(newPieces));
            yield return Wait.For(_puzzleBoard.ProcessWaitForHand());
        }
        using var dimmer = isRewarded ? TopDimmer.I.Hold(DimmerID) : null;
        while (_puzzleBoard.IsSettling) yield return Wait.NextFrame;
        if (isRewarded) yield return Wait.For(_progressInfo.ProcessOpen());
        if (isRewarded && IsClear) yield return Wait.For(ProcessClear());
        var isQuiet = !isRewarded && !_swapHint.Active && !BehaviorTreeManager.I.IsShowing;
        if (isQuiet && Global.Notes!.lastShownTooltip_EpisodePuzzleID < EpisodeID) TellGrandPrize();
    }

    /// <summary>Points out the last reward, once for each puzzle. Called only while no piece is loose,
    /// because the bubble could cover the piece.</summary>
    void TellGrandPrize()
    {
        Global.ChangeNotes(notes => notes.lastShownTooltip_EpisodePuzzleID = EpisodeID);
        _progressInfo.TellLastReward();
    }

    IEnumerator<Wait> ProcessGetPieces(List<int> newPieces)
    {
        yield return Wait.Seconds(FirstDelay);
        yield return Wait.For(_puzzleBoard.ProcessGetPieces(newPieces, _pieceSource.WorldPosition));
        Global.ChangeNotes(notes => notes.notShownDirection_EpisodePuzzlePieceList.RemoveAll(newPieces.Contains));
    }

    /// <summary>Closes the cuts between the pieces, lets light run over the picture, and adds the sticker.</summary>
    IEnumerator<Wait> ProcessClear()
    {
        World.Sounds.Play("sfx_common_complete");
        _puzzleBoard.SetInfo(EpisodeID, []);
        ShowClear(true);
        _clearShow.Play();
        while (_clearShow.IsPlaying) yield return Wait.NextFrame;
    }

    void OnStickerPressed() => World.Sounds.Play("sfx_mergeMode_element_landmarkReady");
    void OnBtnShare() =>
        UIManager.I.TakeUIScreenshot_WithMakeBackground([_puzzleBoard.Node.Parent!], _puzzleBoard.Node.Parent, $"Island_{EpisodeID}");
}

/// <summary>Explains how a puzzle is done.</summary>
public sealed class UIEpisodePuzzleGuide : APopup
{
    public override PopupID PopupID => PopupID.EpisodePuzzleGuide;
}
