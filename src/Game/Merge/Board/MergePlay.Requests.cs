namespace Fernwick;

/// <summary>Turns the player's moves into requests, and plays the answers.</summary>
public sealed partial class MergePlay
{
    // Texts that the board and its screens share.
    public const string FullBoard = "merge_board.toast.main.0.0.0.1", SpawnerRests = "merge_board.toast.main.0.0.0.31";
    const string CanNotStore = "merge_board.toast.main.0.0.0.12", CanNotDrag = "merge_board.toast.main.0.0.0.51",
        IsCovered = "merge_board.covered", RewardWaits = "merge_board.gift_waits", WhereShipFlies = "merge_board.ship";

    /// <summary>After this many merges by dragging, with none by a tap in between, a lesson shows that a tap is enough.</summary>
    const int ManyDrags = 8;

    /// <summary>Cells with a frame: first the touched one, then those of other elements to which the box about the touched element refers.</summary>
    readonly List<MergeBoardCell> _selectedCells = [];
    int _draggedMerges;

    public static void ShowToast(string id, string thing = "") => ToastManager.I?.Show(StringDataManager.I.GetString(id, thing));

    /// <summary>Returns the text about how long the element can't be used.</summary>
    public static string DescribeWait(MergeBaseElementData element) => StringDataManager.I.GetString("merge_board.toast.main.0.0.0.33",
        Formats.GetRemainingTimeFormatInDoubleScore(element.UnlockTime - GameTimeManager.UtcNow.Ticks));

    /// <summary>Sends a request. `onAnswer` gets null after an error, which changes nothing in the record.</summary>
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

    /// <summary>Updates the signs of all building sites: how much of each thing the player has.</summary>
    static void ShowSharesOfWishes()
    {
        var wishes = MergeWish.FindAll(Global.MergePlay.MergeInfo);
        foreach (var cell in SiteCells()) (cell.MergeBaseElement!.View as MergeSiteView)?.ShowShares(wishes);
    }

    // ---- a tap

    /// <summary>Carries out a tap. A tap on one thing of a hinted pair merges the pair. A tap on a building site brings everything that the site
    /// wants, if all of that lies free on the board.</summary>
    public void CheckTouchArea(Coord touchCoord)
    {
        var site = MergeInfo.GetMergeBaseElementData(touchCoord);
        var things = site is null ? [] : MergeRules.FindAllFor(MergeInfo, site);
        var (hinted, partner) = _lastRecommendCoordPair;
        Touch(touchCoord, touchCoord == hinted ? partner : touchCoord == partner ? hinted : Coord.none);
        if (!things.TrueForAll(static thing => MergeInputController.IsValidCoord(thing.coord))) return;
        foreach (var thing in things) DragBoardActionByProtocol(thing.coord, site!.coord);
    }

    /// <summary>Merges the thing with its best partner, even if a building wants such things,
    /// provided that enough are left for the building.</summary>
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

    /// <summary>Shakes the touched cover, and says that it is closed.
    /// Thin fog needs no message, because the box about the element in the fog explains it.</summary>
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

    /// <summary>Moves the pressed element to the finger and returns it, or returns null if it can't move.</summary>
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

    // ---- storing in the bag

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

    /// <summary>Moves a new element from a button to its cell. Without a position of the button, the element appears in its cell at once.</summary>
    void Spawn(Coord coord, Vector2? spawnerUIWorldPos)
    {
        if (UpdateBaseElement(MergeInfo, coord) is not { } element || Board.GetCell(coord) is not { } cell) return;
        if (spawnerUIWorldPos is { } start) Animations.PlayTweenSpawn(element, cell, FromScreens(start));
        else element.PlayTweenSpawn();
    }

    /// <summary>Converts a point of the screens to the same point of the board.</summary>
    public static Vector2 FromScreens(Vector2 uiWorldPos) =>
        Manager.CameraManager.Camera_Merge.ToWorld(UIManager.I.Canvas.Camera!.ToScreen(uiWorldPos));

    /// <summary>`callback` also gets the number of coins that the player lacks.</summary>
    public void DisposeElementActionByProtocol(uint elementUID, int spawnerSlotIndex, MergeElementDisposeType disposeType,
        Action<ProtocolErrorCode, int>? callback)
    {
        if (spawnerSlotIndex == -1 && Board.FindMergeBaseElement(elementUID) is null) return;
        var request = new Protocol_MergeSystem_DisposeElement.RequestParam { elementUID = elementUID, spawnerSlotIndex = spawnerSlotIndex,
            disposeType = disposeType };
        // `Ask` would drop the answer to a refused request, but `needCoin` is in that answer.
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

    /// <summary>Puts the next thing that waits beside the board onto it.
    /// If the board is full, rewards and puzzle pieces are taken at once; other things go on waiting.</summary>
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
                Animations.FlyPiece(buttonUIWorldPos, AwaitPuzzlePiece(piece.isReward));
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

    /// <summary>Island to build again as soon as the merge board opens, or 0.</summary>
    public int ChosenIsland { get; set; }

    /// <summary>Begins a finished island anew, for a player who has built all islands.</summary>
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

    /// <summary>Clears the last island after its last building, or at the next visit. As on any other island, the player gets coins and rewards for
    /// the things that are left, but the ship doesn't leave.</summary>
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

    // ---- frames around selected elements

    public void SelectCell(MergeData mergeInfo, uint elementUID)
    {
        if (mergeInfo.GetMergeBaseElementData(elementUID) is not { } record) return;
        // Let a touched building jump.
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
