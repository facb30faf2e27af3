namespace Fernwick;

/// <summary>The bingo board. It first shows what has happened since the last look: progress of a mission, a full line, or a new board.</summary>
public sealed class UIBingoMission : APopup
{
    const string DimmerID = "UIBingoMission.Show", Title = "bingo.title";

    float _delayBeforeProgress = 0.4f, _delayAfterCell = 0.4f, _delayAfterLine = 0.5f, _delayBeforePin = 0.5f;

    UIBingoMissionBoard _board = null!;
    UIBingoMissionBoardCellDetail _detail = null!;
    UIBingoMissionProgressInfo _progressInfo = null!;
    UIBtnCloseComponent _close = null!;
    UICountdown _countdown = null!, _refreshPause = null!;
    Node _nextBoard = null!, _goOn = null!, _refreshButton = null!;
    Text _priceText = null!;

    /// <summary>The suggested cell, while the player has not chosen one.</summary>
    BingoMissionData.MissionData? _proposed;

    /// <summary>Draws the suggested cell.</summary>
    Routine? _draw;

    /// <summary>True if the last reward of the board was collected just now.</summary>
    bool _beginsParty;

    static BingoMissionData Bingo => Global.Player!.BingoMissionData!;

    public override PopupID PopupID => PopupID.BingoMission;
    public override bool ShowsRun => true;

    protected override void OnUIInit()
    {
        _board.Selected += OnSelected;
        // The next board comes as soon as no popup is open.
        _countdown.Ended += () => Pop();
        _refreshPause.Ended += ShowRefresh;
    }

    protected override void OnUISetInfo() => SetInfo();
    protected override void OnUIPush() => StartRoutine(ProcessNews());

    protected override void OnUIRegainFocus(PopupID fromPopupID)
    {
        // After a bubble, keep the cell that the player has touched, or that is being drawn.
        if (fromPopupID == PopupID.RewardTooltip && (_detail.Shown is not null || _draw is { IsRunning: true })) return;
        SetInfo();
        StartRoutine(ProcessNews());
    }

    /// <summary>Used by lessons. Returns null for a place beside the board.</summary>
    public Node? GetCell(Coord coord) => _board.GetCell(coord)?.Node;

    void SetInfo()
    {
        var (bingo, constants) = (Bingo, ConstDataManager.I.Data);
        var isOver = bingo.IsBingoMissionRewardedMax();
        _board.SetInfo(bingo);
        _proposed = null;
        _detail.SetInfo(bingo, null, SeenProgress(bingo));
        _progressInfo.SetInfo(bingo);
        _nextBoard.Active = _goOn.Active = isOver;
        _countdown.SetEnd(isOver ? BingoRules.GetNextBoardTicks(bingo) : 0);
        ShowRefresh();
        _priceText.Value = IsRefreshFree ? StringDataManager.I.GetString("common.ui_free") : $"{constants.bingoRefreshCoinPrice}";
    }

    static bool IsRefreshFree =>
        Global.Player!.IsActivatedTimeBasedItem(TimeBasedItemType.FreeBingoRefresh, Global.Player.LastLobbyUpdateTicks);

    /// <summary>Shows the button that swaps the board, or how long the player must wait after the last swap. A finished board has the button, too, so
    /// that nobody has to wait until tomorrow.</summary>
    void ShowRefresh()
    {
        var (isOver, pause) = (IsRefreshCountMax(Bingo), Bingo.refreshAvailableTime);
        var isPaused = !isOver && pause > GameTimeManager.UtcNow.Ticks;
        _refreshButton.Active = !isOver && !isPaused;
        _refreshPause.SetEnd(isPaused && !Bingo.IsBingoMissionRewardedMax() ? pause : 0);
    }

    static bool IsRefreshCountMax(BingoMissionData bingo) =>
        !BingoRules.IsFromEarlierDay(bingo, GameTimeManager.UtcNow) && bingo.refreshCount >= ConstDataManager.I.Data.bingoRefreshCountMaxPerDay;

    /// <summary>Returns the progress of the chosen mission as the player saw it last.</summary>
    static int SeenProgress(BingoMissionData bingo) => SeenProgress(bingo.GetPlayingMissionData());

    static int SeenProgress(BingoMissionData.MissionData? cell) => cell is not null && Global.Notes!.showProgressBingoMissionCellUID == cell.UID
        ? Math.Min(Global.Notes.showProgressBingoMissionCellProgress, cell.progress) : 0;

    /// <summary>The mission whose progress is counted up: a finished one, or else the chosen one.
    /// Null if several are finished, because counting all of them would take too long.</summary>
    static BingoMissionData.MissionData? CellToCount => Bingo.FindDoneCells() switch
    {
        [var done] => done,
        [] when Bingo.GetPlayingMissionData() is { isRewarded: false } cell => cell,
        _ => null,
    };

    /// <summary>True if choosing another cell would lose progress.</summary>
    static bool LosesProgress => Bingo.HasPlayingMission() && Bingo.GetPlayingMissionData() is { progress: > 0 };

    /// <summary>Called when the player touches a cell. Chooses the cell at once if no progress is lost.</summary>
    void OnSelected(BingoMissionData.MissionData? cell)
    {
        if (cell is { isRewarded: false } && cell.IsAchieved()) Claim(cell);
        else if (cell is not null && cell.coord != Bingo.playingMissionCoord && !LosesProgress) Select(cell.coord);
        else _detail.SetInfo(Bingo, cell, cell?.progress ?? SeenProgress(Bingo));
        if (cell is not null && BingoCells.CompletesLine(Bingo, cell)) _progressInfo.TellNextBox(Bingo);
    }

    // ---- news since the last look

    IEnumerator<Wait> ProcessNews()
    {
        bool hasLine, isNew;
        using (TopDimmer.I.Hold(DimmerID))
        {
            if (_beginsParty)
            {
                _beginsParty = false;
                yield return Wait.For(_board.ProcessShowParty());
            }
            isNew = Global.Notes!.ShowRefreshBingoMission(Bingo.UID);
            if (isNew)
            {
                Global.ChangeNotes(static notes => notes.ResetShowRefreshBingoMission());
                yield return Wait.For(_board.ProcessShowNew());
            }
            if (CellToCount is { } cell && SeenProgress(cell) < cell.progress) yield return Wait.For(ProcessShowProgress(cell));
            hasLine = Bingo.HasBingoMissionLineReward();
            if (hasLine)
            {
                yield return Wait.For(_board.ProcessShowLines(Bingo));
                yield return Wait.Seconds(_delayAfterLine);
            }
        }
        if (hasLine) ClaimLines();
        else if (Bingo.FindDoneCells() is [.., var done]) Claim(done);
        else if (!Bingo.HasPlayingMission() && !Bingo.IsBingoMissionRewardedMax()) Recommend();
        if (isNew && !Bingo.HasBegun()) TellLastBox();
    }

    /// <summary>Called for a new board: shows for a moment what the last box holds.
    /// If the player has touched the close button meanwhile, the popup closes instead.</summary>
    void TellLastBox()
    {
        if (!IsInFront || BehaviorTreeManager.I is { IsRunning: true }) return;
        if (_close.IsAwaited) OnBtnClose();
        else _progressInfo.TellLastBox();
    }

    /// <summary>Draws the next cell. On a board with progress the player then plays for it, unless they touch another one.</summary>
    void Recommend()
    {
        _proposed = BingoCells.FindRecommendedCell(Bingo, World.Random);
        if (_proposed is { } cell) _draw = StartRoutine(ProcessDraw(cell));
    }

    IEnumerator<Wait> ProcessDraw(BingoMissionData.MissionData cell)
    {
        // During a lesson, leave out the ball that hops to the drawn cell: the lesson points at a cell itself.
        if (BehaviorTreeManager.I is not { IsRunning: true }) yield return Wait.For(_board.ProcessDraw(cell.coord));
        if (!IsOffered()) yield break;
        _board.ShowRecommend(cell);
        if (!Bingo.HasBegun()) yield break;
        yield return Wait.Seconds(_delayBeforePin);
        if (IsOffered()) Select(cell.coord);

        bool IsOffered() => IsInFront && _proposed == cell && _detail.Shown is null;
    }

    IEnumerator<Wait> ProcessShowProgress(BingoMissionData.MissionData cell)
    {
        _detail.SetInfo(Bingo, cell, SeenProgress(cell));
        NoteSeen(cell);
        if (cell.IsAchieved()) _board.HideStamp(cell.coord);
        yield return Wait.Seconds(_delayBeforeProgress);
        yield return Wait.For(_detail.ProcessShowProgress(cell));
        if (!cell.IsAchieved()) yield break;
        _board.DropStamp(cell.coord);
        World.Sounds.Play("sfx_common_complete");
        yield return Wait.Seconds(_delayAfterCell);
        _detail.SetInfo(Bingo, cell, cell.progress);
    }

    static void NoteSeen(BingoMissionData.MissionData cell)
    {
        BingoLogs.SendBingoLog(Bingo, cell);
        Global.ChangeNotes(notes => (notes.showProgressBingoMissionCellUID, notes.showProgressBingoMissionCellProgress) = (cell.UID, cell.progress));
    }

    // ---- actions of the player

    void Claim(BingoMissionData.MissionData cell)
    {
        _detail.SetInfo(Bingo, cell, cell.progress);
        Take(cell, UIReward.PlacesIn(_detail.Node));
    }

    /// <summary>Collects the reward of a cell. `places`: where the popup shows the reward, which flies off from there.</summary>
    public static Wait Take(BingoMissionData.MissionData cell, Dictionary<RewardIconType, Vector2>? places = null)
    {
        if (SeenProgress(cell) < cell.progress) NoteSeen(cell);
        return ProtocolManager.I.Ask<Protocol_ClaimBingoMissionCellReward.ResponseParam>(ProtocolID.ClaimBingoMissionCellReward,
            new Protocol_ClaimBingoMissionCellReward.RequestParam { bingoMissionUID = Bingo.UID, coord = cell.coord }, response =>
            {
                if (response.rewardData is { } reward)
                    UIReward.Show(StringDataManager.I.GetString(Title), reward, new() { IsClaimed = true, Places = places });
            });
    }

    void ClaimLines() => TakeLines(() => _beginsParty = Bingo.IsBingoMissionRewardedMax());

    /// <summary>Collects the rewards of all full lines.</summary>
    public static Wait TakeLines(Action? onTaken = null) => ProtocolManager.I.Ask<Protocol_ClaimBingoMissionReward.ResponseParam>(
        ProtocolID.ClaimBingoMissionReward, new Protocol_ClaimBingoMissionReward.RequestParam { bingoMissionUID = Bingo.UID }, response =>
        {
            onTaken?.Invoke();
            if (response.newBingoMission is { } next) Global.ChangeNotes(notes => notes.showRefreshBingoMissionUID = next.UID);
            var sum = GameRewardData.SumOf(response.lineRewardDataList.Concat(response.cellRewardDataList));
            UIReward.Show(StringDataManager.I.GetString("bingo.line"), sum, new() { Box = BoxOfLines() });
        });

    /// <summary>Returns the box that was shown above the board.</summary>
    static RewardBoxType BoxOfLines() => Bingo.IsBingoMissionRewardedMax() ? RewardBoxType.Bingo2
        : Bingo.rewardedLineList?.Count > 1 ? RewardBoxType.Bingo1 : RewardBoxType.Fix;

    void OnBtnPlay() => ChooseShown(Play);

    /// <summary>The cell that the player has touched last, or else the suggested one.</summary>
    BingoMissionData.MissionData? Offered => _detail.Shown ?? _proposed;

    /// <summary>Chooses the shown cell if the player has not chosen any, and the board still has rewards.
    /// Players who then play or close the board agree to this cell.</summary>
    void ChooseShown(Action onDone)
    {
        if (Bingo.LacksPlayingMission() && Offered is { } cell) Select(cell.coord, onDone);
        else onDone();
    }

    static void Play() => PrePlay.ShowPrePlay(replacePopup: true);

    void OnBtnSelect()
    {
        if (_detail.Shown is { } cell) this.WhenSure(Title, "bingo.change_desc", () => Select(cell.coord), isLoss: true);
    }

    void Select(Coord coord, Action? onDone = null) => BingoCells.Choose(coord, () =>
    {
        World.Sounds.Play("sfx_bingo_coin_place");
        SetInfo();
        onDone?.Invoke();
    });

    /// <summary>Asks before the player loses cells or coins, but not if the swap is free and the board has no progress to lose.</summary>
    void OnBtnRefresh()
    {
        var isFull = Bingo.IsBingoMissionRewardedMax();
        var losesSquares = Bingo.HasBegun() && !isFull;
        if (IsRefreshFree && !losesSquares) Refresh();
        else this.WhenSure(Title, losesSquares ? "bingo.refresh_desc" : isFull ? "bingo.refresh_more" : "bingo.refresh_only", Refresh, losesSquares,
            IsRefreshFree ? 0 : ConstDataManager.I.Data.bingoRefreshCoinPrice);
    }

    void Refresh() => ProtocolManager.I.Ask<AResponseParam>(ProtocolID.RefreshBingoMission, new Protocol_RefreshBingoMission.RequestParam(), _ =>
    {
        SetInfo();
        StartRoutine(ProcessSwapped());
    }, error =>
    {
        if (error == ProtocolErrorCode.NotEnoughGold) Shop.OpenForCoins(ConstDataManager.I.Data.bingoRefreshCoinPrice, this.IfHere(Refresh));
        else if (error == ProtocolErrorCode.RefreshCountMax) Log.Error("Protocol", $"Invalid bingo refresh state. ErrorCode : {error}");
    });

    IEnumerator<Wait> ProcessSwapped()
    {
        yield return Wait.For(_board.ProcessShowNew());
        Recommend();
        TellLastBox();
    }

    void OnBtnGuide() => PopupManager.I.Push(PopupID.BingoGuide);

    /// <summary>Asks before the player leaves without having chosen a cell, because levels then don't count for the board.</summary>
    public override void OnBtnClose()
    {
        if (Bingo.HasPlayingMission() || Bingo.IsBingoMissionRewardedMax() || Offered is not null) ChooseShown(Pop);
        else this.WhenSure(Title, "bingo.leave_desc", Pop);
    }

    protected override bool OnUIBtnEscape()
    {
        OnBtnClose();
        return true;
    }

    protected override bool OnPlayAuto(AutoPlayData autoPlayData)
    {
        if (!Bingo.HasPlayingMission() && !Bingo.IsBingoMissionRewardedMax() && BingoCells.FindRecommendedCell(Bingo, World.Random) is { } cell)
            Select(cell.coord);
        else if (autoPlayData.purchase && Bingo.IsBingoMissionRewardedMax() && _refreshButton.Active) Refresh();
        else Pop();
        return true;
    }
}
