namespace Fernwick;

/// <summary>The page over the merge board, with buttons for the fair, the bag, the album and the book, the spawners,
/// and the way to the next island.</summary>
public sealed partial class UIMergeSystem : Component
{
    const string BgmName = "bgm_merge";

    /// <summary>Seconds without a touch until the box about the next building opens. That is enough to read earlier messages.</summary>
    const float SecondsOfRest = 3;

    UISlidingParts _parts = null!;
    UINewEpisode _newEpisodeBtn = null!;
    UIMergeSpawnerInfo _spawnerInfo = null!;
    UIBuiltIslands _builtIslands = null!;
    UIMergeElementInfoInvoker _mergeElementInfoInvoker = null!;
    UIMergeElementIcon _mergeElementIconInRewardInventory = null!;
    UINumberBadge _rewardCount = null!;
    UIPuzzleBadge _albumBadge = null!;
    Node _btnRewardInventory = null!, _inventoryBtn = null!, _albumBtn = null!, _bookBtn = null!, _homeButton = null!;

    /// <summary>The box about the touched element.</summary>
    UIMergeElementInfo _info = null!;

    /// <summary>Shown over the bag when it is full and the player can easily pay for another slot.</summary>
    Node _nextSlot = null!;
    Text _textInventoryCount = null!, _nextSlotPrice = null!;
    TweenAnimation _tweenInventoryStuck = null!, _tweenInventoryRecommend = null!;

    /// <summary>True if the box about the element stays open while a popup lies over the page.</summary>
    bool _isKeepShowingElementInfo;
    Action _switchToMain = null!;
    bool _isLeaving;
    int _shownRewardID = -1, _shownRewardCount = -1;

    static MergePlay MergePlay => Global.MergePlay;
    static MergeData MergeInfo => MergePlay.MergeInfo;
    static MergeAnimationManager Animations => MergeManager.I.MergeAnimationManager;

    /// <summary>Button that leads back to the fair. Rewards that are used there, such as boosters, fly to this button.</summary>
    public Node HomeButton => _homeButton;

    public void Init(Action switchToMain)
    {
        _switchToMain = switchToMain;
        _spawnerInfo.Init();
        Node.Active = false;
    }

    // ---- opening and closing

    /// <summary>Shows or hides the page without an animation.</summary>
    public void EnableMergeUI(bool enable)
    {
        MergeManager.I?.CameraManager.SetCameraSizeWithoutTween(enable);
        Node.Active = enable;
        _parts.Put(enable);
        if (enable) UpdateInfo();
        MergeManager.I?.EnableMergeInputController(enable);
    }

    public IEnumerator<Wait> ProcessEnable()
    {
        var camera = MergeManager.I.CameraManager.PlayTweenCameraMoveIn();
        Node.Active = true;
        _parts.Put(false);
        UpdateInfo();
        World.Sounds.Play(BgmName);
        yield return _parts.Slide(true);
        yield return camera;
        MergeManager.I.EnableMergeInputController(true);
        UnpackPresentsOfDay();
        StartRoutine(ProcessNextBuilding());
        if (MergePlay.ChosenIsland > 0) MergePlay.BuildAgain(MergePlay.ChosenIsland);
        else if (Global.Player is { HasBuiltAllIslands: true })
            MergePlay.TidyLastIsland(static () => Animations.StartRoutine(Animations.ProcessHello()));
    }

    /// <summary>Moves the presents of a new day onto the board, once a day and only if there is room.
    /// Players easily miss them beside the board.</summary>
    void UnpackPresentsOfDay()
    {
        var (day, waiting) = (Global.Player!.IslandGiftDay, MergeInfo.mergeElementRewardInventoryData.mergeElementRewardDataList);
        var count = waiting.Count;
        if (count == 0 || Global.Notes!.unpackedIslandGiftDay == day || MergeInfo.mergeBoardData.GetEmptyCellDataCount() <= count
            && waiting.Exists(static reward => MergeRules.NeedsPlace(reward.ID))) return;
        Global.ChangeNotes(notes => notes.unpackedIslandGiftDay = day);
        MergePlay.ShowToast("merge_board.morning");
        for (var i = 0; i < count; i++) OnBtnOutFromRewardInventory();
    }

    /// <summary>Opens the box about the next building once a day. Waits until the player has stopped touching and no free puzzle piece lies on the
    /// board, because the box could cover the piece.</summary>
    IEnumerator<Wait> ProcessNextBuilding()
    {
        for (var rest = 0f; rest < SecondsOfRest; rest += World.Clock.Delta)
        {
            yield return Wait.NextFrame;
            if (Global.Notes!.shownNextBuildingDay == Calendar.Today) yield break;
            if (World.Input.IsPointerDown || _info.Node.Active || MergePlay.IsLessonShowing || PopupManager.I.GetStackCount() > 0
                || Animations.IsPlayingMergeAnimation() || MergeRules.HasFreePuzzlePiece(MergeInfo)) rest = 0;
        }
        if (IslandProgress.FindNext(Global.Player!) is not { SiteID: var siteID }) yield break;
        Global.ChangeNotes(static notes => notes.shownNextBuildingDay = Calendar.Today);
        ToastManager.I.Clear();
        _mergeElementInfoInvoker.Show(MergeInfo.GetMergeBaseElementData(siteID)!.UID);
    }

    public IEnumerator<Wait> ProcessDisable()
    {
        ToastManager.I.Clear();
        MergeManager.I.EnableMergeInputController(false);
        _mergeElementInfoInvoker.UnselectCellAndCloseElementInfo();
        var camera = MergeManager.I.CameraManager.PlayTweenCameraMoveOut();
        yield return _parts.Slide(false);
        yield return camera;
        World.Sounds.Stop(BgmName);
        Node.Active = false;
    }

    public void UpdateInfo()
    {
        TryActiveNewEpisodeBtn();
        SetInventoryCountText();
        SetAlbumCountText();
        _spawnerInfo.SetInfo();
        ShowWhatIsLeftToDo();
    }

    /// <summary>Shows a list of the islands in place of the spawners once all islands are built, and hides an empty bag.</summary>
    void ShowWhatIsLeftToDo()
    {
        var isBuilding = Global.Player is not { HasBuiltAllIslands: true };
        _inventoryBtn.Active = isBuilding || MergeInfo.mergeElementInventoryData.GetFilledSlotCount() > 0;
        if (isBuilding == _spawnerInfo.Node.Active) return;
        (_spawnerInfo.Node.Active, _builtIslands.Node.Active) = (isBuilding, !isBuilding);
        if (!isBuilding) _builtIslands.Show();
    }

    /// <summary>Called when the island is finished, or when another one has begun.</summary>
    void ShowNext()
    {
        TryActiveNewEpisodeBtn();
        ShowWhatIsLeftToDo();
    }

    // ---- popups over the page

    public void OnUICover()
    {
        MergeManager.I?.MergeInputController.StopInputRecommend();
        World.Sounds.Stop(BgmName);
    }

    public void OnUIRegainFocus()
    {
        _isKeepShowingElementInfo = false;
        SetAlbumCountText();
        MergeManager.I?.MergeInputController.StartCheckInputRecommend();
    }

    /// <summary>Removes messages of the board, which would cover the popup that opens.</summary>
    public void OnUILoseFocus()
    {
        ToastManager.I.Clear();
        if (!_isKeepShowingElementInfo) _mergeElementInfoInvoker.UnselectCellAndCloseElementInfo();
        MergeManager.I?.MergeInputController.StopInputRecommend();
    }

    /// <summary>Closes the box about the element. Returns false if it is closed already.</summary>
    public bool CloseInfo()
    {
        if (!_info.Node.Active) return false;
        _mergeElementInfoInvoker.UnselectCellAndCloseElementInfo();
        return true;
    }

    // ---- buttons

    /// <summary>Returns to the fair when all animations have ended, unless one of them has opened a popup.</summary>
    public void OnBtnChangeToMain()
    {
        if (!_isLeaving) StartRoutine(ProcessLeave());
    }

    IEnumerator<Wait> ProcessLeave()
    {
        _isLeaving = true;
        while (Animations.IsPlayingMergeAnimation()) yield return Wait.NextFrame;
        var leaves = _isLeaving && PopupManager.I.GetStackCount() == 0;
        _isLeaving = false;
        if (leaves) _switchToMain();
    }

    void OnBtnNewEpisodeConfirm() => PopupManager.I.Push(PopupID.NewEpisodeConfirm);

    void OnBtnNextIsland()
    {
        if (_newEpisodeBtn.IsReady) OnBtnNewEpisodeConfirm();
        else OnBtnUnableNewEpisode();
    }

    void OnBtnUnableNewEpisode()
    {
        if (Global.Player!.FarthestEpisodeID < Episodes.GetLastEpisodeID()) PrePlay.ShowPrePlay();
        else UIEpisodeIslandView.OpenChoice();
    }

    /// <summary>Opens the puzzle at once if there are new pieces. During a lesson, opens the album instead,
    /// because the lesson leads through the album.</summary>
    void OnBtnOpenAlbumPopup()
    {
        if (!MergePlay.HasUnseenPiece || MergePlay.IsLessonShowing) PopupManager.I.Push(PopupID.EpisodeAlbum);
        else PopupManager.I.Push(PopupID.EpisodePuzzle, Global.Player!.FarthestEpisodeID);
    }

    void OnBtnOpenElementInventory() => PopupManager.I.Push(PopupID.ElementInventory);
    void OnBtnElementMergeGuideBook() => PopupManager.I.Push(PopupID.MergeCollection);
    void OnBtnOutFromRewardInventory() => MergePlay.OutFromRewardInventory(_btnRewardInventory.WorldPosition);

    // ---- counters

    protected override void OnUpdate()
    {
        if (Animations.HasThingsLeft) return;
        _nextSlot.Active = UIElementInventory.SuggestsSlot;
        var waiting = MergeInfo.mergeElementRewardInventoryData;
        var (first, count) = (waiting.GetFirstMergeElementRewardData()?.ID ?? 0, waiting.mergeElementRewardDataList.Count);
        if (first == _shownRewardID && count == _shownRewardCount) return;
        (_shownRewardID, _shownRewardCount) = (first, count);
        _btnRewardInventory.Active = first != 0;
        if (first != 0) _mergeElementIconInRewardInventory.SetInfo(first);
        _rewardCount.SetNumber(count);
    }

    void SetInventoryCountText()
    {
        var bag = MergeInfo.mergeElementInventoryData;
        var count = $"{bag.GetFilledSlotCount()}/{bag.GetListCount()}";
        _textInventoryCount.Value = bag.IsFullList() ? $"<color=#FFC93C>{count}</color>" : count;
        _nextSlotPrice.SetNumber(UIElementInventory.Price);
    }

    void SetAlbumCountText() => _albumBadge.SetInfo();

    /// <summary>Shows the button of the next island once this island is finished. While an old island is built again, shows it as soon as the next
    /// island is ready. The button tells whether the next island is ready, some levels away, or not made yet.</summary>
    void TryActiveNewEpisodeBtn()
    {
        var (player, next) = (Global.Player, DataManager.I.GetEpisodeData((Global.Player?.FarthestEpisodeID ?? 0) + 1));
        var isThere = next is not null && next.ID <= Episodes.GetLastEpisodeID();
        var isReady = isThere && player!.Level >= next!.releaseLevel;
        if (player is null || MergeManager.I?.IsEpisodeClear is not true && !(isReady && player.Record.IsBuildingAgain)) _newEpisodeBtn.Hide();
        else if (!isThere) _newEpisodeBtn.ShowComingSoon();
        else if (isReady) _newEpisodeBtn.ShowReady(next!.ID);
        else
        {
            var start = DataManager.I.GetEpisodeData(player.FarthestEpisodeID)?.releaseLevel ?? 0;
            var progress = (float)(player.Level - start) / (next!.releaseLevel - start);
            _newEpisodeBtn.ShowRemainingLevels(next.ID, next.releaseLevel - player.Level, progress);
        }
    }
}

public sealed partial class PlayerNotes
{
    /// <summary>The day on which the player was last told of the next building.</summary>
    public int shownNextBuildingDay;
}
