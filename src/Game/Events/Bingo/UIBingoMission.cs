namespace Fernwick;

/// The bingo board. What has happened since the last look is played back first: a mission that came forward, a full line, a new board.
public sealed class UIBingoMission : APopup
{
    const string DIMMER_ID = "UIBingoMission.Show", Title = "bingo.title";

    float _delayBeforeProgress = 0.4f, _delayAfterCell = 0.4f, _delayAfterLine = 0.5f, _delayBeforePin = 0.5f;

    UIBingoMissionBoard _board = null!;
    UIBingoMissionBoardCellDetail _detail = null!;
    UIBingoMissionProgressInfo _progressInfo = null!;
    UIBtnCloseComponent _close = null!;
    UICountdown _countdown = null!, _refreshPause = null!;
    Node _nextBoard = null!, _goOn = null!, _refreshButton = null!;
    Text _priceText = null!;

    /// Lit up for who has yet to choose.
    BingoMissionData.MissionData? _proposed;

    /// The last prize of the board was just taken.
    bool _beginsParty;

    static BingoMissionData Bingo => Global.Player!.BingoMissionData!;

    public override PopupID PopupID => PopupID.BingoMission;
    public override bool ShowsRun => true;

    protected override void OnUIInit()
    {
        _board.Selected += OnSelected;
        // The next board comes as soon as nothing lies over the fair.
        _countdown.Ended += () => Pop();
        _refreshPause.Ended += ShowRefresh;
    }

    protected override void OnUISetInfo() => SetInfo();
    protected override void OnUIPush() => StartRoutine(ProcessNews());

    protected override void OnUIRegainFocus(PopupID fromPopupID)
    {
        SetInfo();
        StartRoutine(ProcessNews());
    }

    /// For lessons: none beside the board.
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

    /// Nobody has to wait for tomorrow's board. After one was swapped, there is a pause.
    void ShowRefresh()
    {
        var (isOver, pause) = (IsRefreshCountMax(Bingo), Bingo.refreshAvailableTime);
        var isPaused = !isOver && pause > GameTimeManager.UtcNow.Ticks;
        _refreshButton.Active = !isOver && !isPaused;
        _refreshPause.SetEnd(isPaused && !Bingo.IsBingoMissionRewardedMax() ? pause : 0);
    }

    static bool IsRefreshCountMax(BingoMissionData bingo) =>
        !BingoRules.IsFromEarlierDay(bingo, GameTimeManager.UtcNow) && bingo.refreshCount >= ConstDataManager.I.Data.bingoRefreshCountMaxPerDay;

    /// Of the mission in play, as the player has last seen it here.
    static int SeenProgress(BingoMissionData bingo) => SeenProgress(bingo.GetPlayingMissionData());

    static int SeenProgress(BingoMissionData.MissionData? cell) => cell is not null && Global.Notes!.showProgressBingoMissionCellUID == cell.UID
        ? Math.Min(Global.Notes.showProgressBingoMissionCellProgress, cell.progress) : 0;

    /// What is counted up: what is done before what is in play now. Of several, that would take too long.
    static BingoMissionData.MissionData? Forward => Bingo.FindDoneCells() switch
    {
        [var done] => done,
        [] when Bingo.GetPlayingMissionData() is { isRewarded: false } cell => cell,
        _ => null,
    };

    /// What was half done for a mission is lost when another one is chosen.
    static bool LosesProgress => Bingo.HasPlayingMission() && Bingo.GetPlayingMissionData() is { progress: > 0 };

    /// As long as nothing is lost by it, a touch is a choice, and the next touch another one.
    void OnSelected(BingoMissionData.MissionData? cell)
    {
        if (cell is { isRewarded: false } && cell.IsAchieved()) Claim(cell);
        else if (cell is not null && cell.coord != Bingo.playingMissionCoord && !LosesProgress) Select(cell.coord);
        else _detail.SetInfo(Bingo, cell, cell?.progress ?? SeenProgress(Bingo));
        if (cell is not null && BingoCells.CompletesLine(Bingo, cell)) _progressInfo.TellNextBox(Bingo);
    }

    // ---- what is new

    IEnumerator<Wait> ProcessNews()
    {
        bool hasLine, isNew;
        using (TopDimmer.I.Hold(DIMMER_ID))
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
            if (Forward is { } cell && SeenProgress(cell) < cell.progress) yield return Wait.For(ProcessShowProgress(cell));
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

    /// For a new board. Who wanted to leave while it was laid out is let go.
    void TellLastBox()
    {
        if (!IsInFront || BehaviorTreeManager.I is { IsRunning: true }) return;
        if (_close.IsAwaited) OnBtnClose();
        else _progressInfo.TellLastBox();
    }

    /// The next square is drawn. On a board that was begun, the pin moves there by itself. Whoever wants another square touches it.
    void Recommend()
    {
        _proposed = BingoCells.FindRecommendedCell(Bingo, World.Random);
        if (_proposed is { } cell) StartRoutine(ProcessDraw(cell));
    }

    IEnumerator<Wait> ProcessDraw(BingoMissionData.MissionData cell)
    {
        // A lesson points at a square itself.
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

    // ---- what the player does

    void Claim(BingoMissionData.MissionData cell)
    {
        _detail.SetInfo(Bingo, cell, cell.progress);
        Take(cell, UIReward.PlacesIn(_detail.Node));
    }

    /// What a square brings goes off from where it stood below the board.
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

    void ClaimLines() => ProtocolManager.I.Ask<Protocol_ClaimBingoMissionReward.ResponseParam>(ProtocolID.ClaimBingoMissionReward,
        new Protocol_ClaimBingoMissionReward.RequestParam { bingoMissionUID = Bingo.UID }, response =>
        {
            _beginsParty = Bingo.IsBingoMissionRewardedMax();
            if (response.newBingoMission is { } next) Global.ChangeNotes(notes => notes.showRefreshBingoMissionUID = next.UID);
            var sum = GameRewardData.SumOf(response.lineRewardDataList.Concat(response.cellRewardDataList));
            UIReward.Show(StringDataManager.I.GetString("bingo.line"), sum, new() { Box = BoxOfLines() });
        });

    /// As it stood above the board.
    static RewardBoxType BoxOfLines() => Bingo.IsBingoMissionRewardedMax() ? RewardBoxType.Bingo2
        : Bingo.rewardedLineList?.Count > 1 ? RewardBoxType.Bingo1 : RewardBoxType.Fix;

    void OnBtnPlay() => ChooseShown(Play);

    /// The square that was touched last, or else the proposed one.
    BingoMissionData.MissionData? Offered => _detail.Shown ?? _proposed;

    /// Who goes on with a proposed square before their eyes agrees to it, as long as the board has something to play for.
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

    /// Before the first step, and once all is paid, only coins can be lost by it. Nobody is asked where it is free, too.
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

    /// Levels that are won without a chosen square bring the board nothing.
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
