namespace Fernwick;

/// What the player does on the board becomes a request, and the answer is played.
public sealed partial class MergePlay
{
    // Texts that the board and its screens share.
    public const string FullBoard = "merge_board.toast.main.0.0.0.1", SpawnerRests = "merge_board.toast.main.0.0.0.31";
    const string CanNotStore = "merge_board.toast.main.0.0.0.12", CanNotDrag = "merge_board.toast.main.0.0.0.51",
        IsCovered = "merge_board.covered", RewardWaits = "merge_board.gift_waits", WhereShipFlies = "merge_board.ship";

    /// Who merges so often by dragging, and never by a tap, has forgotten that one would do.
    const int ManyDrags = 8;

    /// What was touched comes first, and then all that would leave with it.
    readonly List<MergeBoardCell> _selectedCells = [];
    int _draggedMerges;

    public static void ShowToast(string id, string thing = "") => ToastManager.I?.Show(StringDataManager.I.GetString(id, thing));

    /// What the player taps in vain until then.
    public static string DescribeWait(MergeBaseElementData element) => StringDataManager.I.GetString("merge_board.toast.main.0.0.0.33",
        Formats.GetRemainingTimeFormatInDoubleScore(element.UnlockTime - GameTimeManager.UtcNow.Ticks));

    /// Without an answer there was an error, which changes nothing.
    static void Request<TResponse>(ProtocolID id, ARequestParam request,
        Action<ProtocolErrorCode, TResponse?> onAnswer) where TResponse : AResponseParam
    {
        ProtocolManager.I.Ask<TResponse>(id, request, response => Answer(ProtocolErrorCode.Success, response), errorCode => Answer(errorCode, null));

        void Answer(ProtocolErrorCode errorCode, TResponse? response)
        {
            onAnswer(errorCode, response);
            EndMove();
        }
    }

    static void EndMove()
    {
        ShowSharesOfWishes();
        Global.MergePlay.OnMoved?.Invoke();
        Manager.CompareLater();
    }

    /// On the signs of all sites.
    static void ShowSharesOfWishes()
    {
        var wishes = MergeWish.FindAll(Global.MergePlay.MergeInfo);
        foreach (var cell in SiteCells()) (cell.MergeBaseElement!.View as MergeSiteView)?.ShowShares(wishes);
    }

    // ---- a tap

    /// Whoever taps one of a hinted pair means the other one. A building for which all lies there takes it, too.
    public void CheckTouchArea(Coord touchCoord)
    {
        var site = MergeInfo.GetMergeBaseElementData(touchCoord);
        var things = site is null ? [] : MergeRules.FindAllFor(MergeInfo, site);
        var (hinted, partner) = _lastRecommendCoordPair;
        Touch(touchCoord, touchCoord == hinted ? partner : touchCoord == partner ? hinted : Coord.none);
        if (!things.TrueForAll(static thing => MergeInputController.IsValidCoord(thing.coord))) return;
        foreach (var thing in things) DragBoardActionByProtocol(thing.coord, site!.coord);
    }

    /// It merges, also where a building wants such things, as long as enough are left.
    public void MergeAt(Coord coord)
    {
        var partner = MergeInfo.GetMergeBaseElementData(coord) is { } thing ? Rules.FindPairElement(MergeInfo, thing) : null;
        Touch(coord, partner?.coord ?? Coord.none);
    }

    void Touch(Coord touchCoord, Coord mergeTargetCoord)
    {
        if (Board.GetCell(touchCoord)?.MergeBaseElement is not { } element) return;
        PutBack(element);
        OnInputted?.Invoke(touchCoord);
        OnBeforeProtocol_TouchBoard?.Invoke(touchCoord);
        var request = new Protocol_MergeSystem_TouchBoard.RequestParam { coord = touchCoord, mergeTargetCoord = mergeTargetCoord };
        Request<Protocol_MergeSystem_TouchBoard.ResponseParam>(ProtocolID.MergeSystem_TouchBoard, request, (errorCode, response) =>
        {
            if (response is null) RefuseTouch(touchCoord, errorCode);
            else if (!response.hasCoverElement)
            {
                if (First<Action_Merge>(response.actionList) is not null) _draggedMerges = 0;
                DoActions(response.actionList, MergeInfo);
            }
            else RefuseToOpen(touchCoord);
            OnAfterProtocol_TouchBoard?.Invoke(touchCoord);
        });
    }

    /// What lies in thin fog has a box that tells of it.
    void RefuseToOpen(Coord touchCoord)
    {
        if (Board.GetCell(touchCoord)?.MergeCoverElement is not { } cover) return;
        Animations.PlayTweenStuck(cover);
        if (cover.ObjectData.unlockByType != MergeBoardCellUnlockByType.ByMerged) ShowToast(IsCovered);
    }

    public static void TouchShip()
    {
        Board.RockShip();
        World.Current.Sounds.Play("sfx_common_click");
        if (EpisodeRules.CanBuildAgain(Global.Player!.Record)) UIEpisodeIslandView.OpenChoice();
        else ShowToast(WhereShipFlies);
    }

    void RefuseTouch(Coord touchCoord, ProtocolErrorCode errorCode)
    {
        if (Board.GetCell(touchCoord)?.MergeBaseElement is not { } element) return;
        Animations.PlayTweenStuck(element);
        if (errorCode == ProtocolErrorCode.FullMergeBoard) TellFullBoard();
        else if (errorCode == ProtocolErrorCode.WaitTimer && MergeInfo.GetMergeBaseElementData(touchCoord) is { } waiting)
            ToastManager.I?.Show(DescribeWait(waiting));
        else Log.Error("Merge", "touch board protocol failed.");
    }

    // ---- a drag

    /// The pressed element goes with the finger, if it can move.
    public Node? FollowMousePos(Coord touchCoord, Vector2 mouseWorldPos, out uint elementUID)
    {
        elementUID = 0;
        if (Board.GetCell(touchCoord) is not { MergeCoverElement: null, MergeBaseElement: { } element }) return null;
        elementUID = element.UID;
        if (element.TableData is { canMove: false }) return null;
        element.Node.WorldPosition = mouseWorldPos;
        return element.Node;
    }

    public void CheckDrag(Coord touchCoord, Coord releaseCoord)
    {
        if (Board.GetCell(touchCoord) is not { } touchCell) return;
        if (Board.GetCell(releaseCoord) is null)
        {
            PutBack(touchCell.MergeBaseElement);
            PlayLanding();
        }
        else if (touchCell.MergeCoverElement is not null) ShowToast(CanNotDrag);
        else DragBoardActionByProtocol(touchCoord, releaseCoord);
    }

    void DragBoardActionByProtocol(Coord touchCoord, Coord releaseCoord)
    {
        OnBeforeProtocol_DragBoard?.Invoke(touchCoord, releaseCoord);
        var request = new Protocol_MergeSystem_DragBoard.RequestParam { touchCoord = touchCoord, releaseCoord = releaseCoord };
        Request<Protocol_MergeSystem_DragBoard.ResponseParam>(ProtocolID.MergeSystem_DragBoard, request, (_, response) =>
        {
            if (response is { actionList.Count: > 0 }) DoActions(response.actionList, MergeInfo);
            else
            {
                PutBack(Board.GetCell(touchCoord)?.MergeBaseElement);
                PlayLanding();
            }
            if (response is { canNotMove: true }) ShowToast(CanNotDrag);
            OnAfterProtocol_DragBoard?.Invoke(touchCoord, releaseCoord);
            if (response is not null && First<Action_Merge>(response.actionList) is not null && ++_draggedMerges % ManyDrags == 0)
                OnLessonMoment?.Invoke(TutorialConditionType.ManyDraggedMerges);
        });
    }

    // ---- into the bag

    public void InsertToElementInventory(Coord coord, MergeBaseElement element)
    {
        var request = new Protocol_MergeSystem_InsertToElementInventory.RequestParam { coord = coord };
        Request<Protocol_MergeSystem_InsertToElementInventory.ResponseParam>(ProtocolID.MergeSystem_InsertToElementInventory, request,
            (_, response) =>
        {
            switch (response)
            {
                case null:
                    PutBack(element);
                    break;
                case { canNotMoveElement: true }:
                    PutBack(element);
                    ShowToast(CanNotDrag);
                    break;
                case { canNotStoreElement: true }:
                    Animations.PlayTweenReturnToCell(element);
                    ShowToast(CanNotStore);
                    break;
                case { isFullInventory: true }:
                    Animations.PlayTweenReturnToCell(element);
                    ShowInventoryFullToast?.Invoke();
                    break;
                default:
                    DestroyMergeBaseElement(coord);
                    World.Current.Sounds.Play("sfx_common_get");
                    ShowInventoryCount?.Invoke();
                    if (_lastRecommendConsumeElementCell?.Coord == coord) RecommendConsume(true);
                    break;
            }
            OnAfterProtocol_InsertToElementInventory?.Invoke(response);
        });
    }

    // ---- buttons beside the board

    public void SpawnElementByProtocol(int spawnerSlotIndex, Action<ProtocolErrorCode>? callback) =>
        Request<Protocol_MergeSystem_TouchSpawner.ResponseParam>(ProtocolID.MergeSystem_TouchSpawner,
            new Protocol_MergeSystem_TouchSpawner.RequestParam { spawnerSlotIndex = spawnerSlotIndex }, (errorCode, response) =>
        {
            if (response is not null) Spawn(response.coord, GetSpawnerUIWorldPos?.Invoke(spawnerSlotIndex));
            callback?.Invoke(errorCode);
        });

    /// It flies from the spawner's button to its cell. Without a button it is there at once.
    void Spawn(Coord coord, Vector2? spawnerUIWorldPos)
    {
        if (UpdateBaseElement(MergeInfo, coord) is not { } element || Board.GetCell(coord) is not { } cell) return;
        if (spawnerUIWorldPos is { } start) Animations.PlayTweenSpawn(element, cell, FromScreens(start));
        else element.PlayTweenSpawn();
    }

    /// Where the board shows what the screens show there.
    public static Vector2 FromScreens(Vector2 uiWorldPos) =>
        Manager.CameraManager.Camera_Merge.ToWorld(UIManager.I.Canvas.Camera!.ToScreen(uiWorldPos));

    /// The callback hears how many coins are missing, too.
    public void DisposeElementActionByProtocol(uint elementUID, int spawnerSlotIndex, MergeElementDisposeType disposeType,
        Action<ProtocolErrorCode, int>? callback)
    {
        if (spawnerSlotIndex == -1 && Board.FindMergeBaseElement(elementUID) is null) return;
        var request = new Protocol_MergeSystem_DisposeElement.RequestParam { elementUID = elementUID, spawnerSlotIndex = spawnerSlotIndex,
            disposeType = disposeType };
        // A refusal tells what is missing, too.
        ProtocolManager.I.Request(ProtocolID.MergeSystem_DisposeElement, request, answer =>
        {
            var response = answer as Protocol_MergeSystem_DisposeElement.ResponseParam;
            if (response is { errorCode: ProtocolErrorCode.Success, record: { } record })
            {
                Global.UpdatePlayer(record);
                DoActions(response.actionList, MergeInfo);
            }
            callback?.Invoke(answer?.errorCode ?? ProtocolErrorCode.Fail, response?.needCoin ?? 0);
            EndMove();
        });
    }

    /// It flies from the button where it has waited. On a full board only what needs a place there goes on waiting.
    public void OutFromRewardInventory(Vector2 buttonUIWorldPos) =>
        Request<Protocol_MergeSystem_OutFromRewardElementInventory.ResponseParam>(ProtocolID.MergeSystem_OutFromRewardElementInventory, new(),
            (_, response) =>
        {
            if (response is { isFullBoard: true }) TakeWithoutPlace(buttonUIWorldPos);
            if (response is { UID: not 0 and var UID } && MergeInfo.GetMergeBaseElementData(UID) is { } record) Spawn(record.coord, buttonUIWorldPos);
        });

    void TakeWithoutPlace(Vector2 buttonUIWorldPos) =>
        Request<Protocol_TakeIslandGift.ResponseParam>(ProtocolID.TakeIslandGift, new Protocol_TakeIslandGift.RequestParam(), (_, response) =>
        {
            if (response is null) TellFullBoard(RewardWaits);
            else if (First<Action_GetPuzzlePiece>(response.actionList) is { } piece)
            {
                Animations.FlyPiece(buttonUIWorldPos, () => NotePuzzlePiece(piece.isReward));
                PuzzleLogs.SendObtainEpisodePuzzlePieceLog(MergeInfo.currentEpisodeID);
            }
            else if (First<Action_Reward>(response.actionList) is { } taken)
                Animations.FlyReward(DataManager.I.GetRewardData(taken.rewardID)!, buttonUIWorldPos);
        });

    // ---- the next island

    public void GetNewMergeEpisode()
    {
        if (IsMergeMode?.Invoke() is not true)
        {
            Log.Error("Merge", "get new merge episode fail. not in merge mode.");
            return;
        }
        MergeLogs.SendNextMergeEpisodeLog();
        Request<Protocol_GetNewMergeEpisode.ResponseParam>(ProtocolID.GetNewMergeEpisode, new Protocol_GetNewMergeEpisode.RequestParam(),
            (_, response) =>
        {
            if (response is null)
            {
                Log.Error("Merge", "Failed to Get New Merge Episode.");
                return;
            }
            Sail(response.oldMergeData!);
        });
    }

    /// To be begun anew as soon as the player is on the merge board; 0 for none.
    public int ChosenIsland { get; set; }

    /// Whoever has built all islands begins one of them anew.
    public void BuildAgain(int episodeID)
    {
        ChosenIsland = 0;
        var old = MergeInfo;
        Request<AResponseParam>(ProtocolID.BuildIslandAgain, new Protocol_BuildIslandAgain.RequestParam { episodeID = episodeID }, (_, response) =>
        {
            if (response is not null) Sail(old);
        });
    }

    void Sail(MergeData old)
    {
        Manager.MergeInputController.StopInputRecommend();
        Animations.PlayClearEpisode(old, StartNextEpisode);
        OnNewEpisode?.Invoke();
    }

    void StartNextEpisode()
    {
        RestartMergeSystem();
        Animations.PlayStartNextEpisode(MergeInfo, Manager.MergeInputController.StartCheckInputRecommend);
    }

    /// When its last building stands, or at the next visit: the lawn is cleared as on any other island, but no ship leaves.
    public void TidyLastIsland(Action onEnd)
    {
        var left = MergeInfo;
        if (!EpisodeRules.HasThingsLeft(Global.Player!.Record)) onEnd();
        else Request<AResponseParam>(ProtocolID.TidyLastIsland, new Protocol_TidyLastIsland.RequestParam(), (_, response) =>
        {
            if (response is null) onEnd();
            else Animations.PlayTidyLastIsland(left, () =>
            {
                ShowNewEpisodeButton?.Invoke();
                onEnd();
            });
        });
    }

    // ---- the frame round what the player asks about

    public void SelectCell(MergeData mergeInfo, uint elementUID)
    {
        if (mergeInfo.GetMergeBaseElementData(elementUID) is not { } record) return;
        // A building says hello.
        if (MergeIDs.IsLandmark(record.ID)) Board.GetCell(record.coord)?.MergeBaseElement?.PlayTweenGenerate();
        if (MergeIDs.IsLandmarkOrSite(record.ID)) return;
        UnselectCell();
        SelectToo(record);
    }

    public void SelectToo(MergeBaseElementData record)
    {
        if (Board.GetCell(record.coord) is not { } cell) return;
        _selectedCells.AddUnique(cell);
        cell.SelectCell(true);
    }

    public void UnselectCell()
    {
        foreach (var cell in _selectedCells) if (cell.Exists()) cell.SelectCell(false);
        _selectedCells.Clear();
    }

    public MergeBoardCell? GetLastSelectedCell() => _selectedCells.FirstOrDefault();
}
