namespace Fernwick;

/// A thing, a box, a building site or a finished building on the merge board: its moves, and the small signs beside its picture.
public sealed class MergeBaseElement : AMergeElement
{
    Node _body = null!, _timerParentTransform = null!, _toastParentTransform = null!, _fingerParentTransform = null!;
    Sprite _iconExchange = null!, _iconTimeAlert = null!, _iconLastElement = null!;
    TweenAnimation _tweenFlying = null!, _tweenUpdateElement = null!, _tweenCanExchange = null!, _tweenConditionClear = null!;
    TweenAnimation _tweenCanGetElement = null!, _tweenGenerate = null!, _tweenSpawn = null!;
    MergeElementView? _mergeElementView;
    Node? _particleRewardBoxCanGenerate;
    CircularTimer? _timer;

    public MergeElementData? TableData { get; private set; }
    public MergeElementView? MergeElementView => _mergeElementView;
    public override AMergeElementView? View => _mergeElementView;
    public override List<Coord> GetCoordOffsetList() => TableData?.GetCoordOffsetList() ?? [Coord.zero];

    public override void InitBeforeSetElementToBoard(int elementID, uint uid, int episodeID)
    {
        base.InitBeforeSetElementToBoard(elementID, uid, episodeID);
        TableData = DataManager.I.GetMergeElementData(elementID);
        if (TableData is null)
        {
            Log.Error("Merge", $"Not found MergeElementData. ID:{elementID}, elementUID:{uid}");
            return;
        }
        _mergeElementView = Template.Get(FindViewPath(episodeID)).Instantiate(World, _body).Get<MergeElementView>();
        if (_mergeElementView is null) Log.Error("Merge", $"merge element view is null. ID:{elementID}");
        else _mergeElementView.SetInfo(elementID, uid, episodeID, TableData);
    }

    /// The episode's own look, else the first one's or a common one. Buildings share one for each number of cells.
    string FindViewPath(int episodeID)
    {
        const string folder = "Merge/ElementView/Base/";
        foreach (var path in (ReadOnlySpan<string>)[$"{folder}Episode_{episodeID}/mergeElementView_{ID}", $"{folder}Episode_1/mergeElementView_{ID}", $"{folder}Common/mergeElementView_{ID}"])
            if (World.Resources.Exists(path)) return path;
        var cells = GetCoordOffsetList().Count;
        if (Common.IsMergeElementID_LockedGoal(ID)) return $"{folder}mergeElementView_LockedGoal_{cells}";
        return Common.IsMergeElementID_Goal(ID) ? $"{folder}mergeElementView_Goal_{cells}" : $"{folder}mergeElementView_Default";
    }

    public override void InitAfterSetElementToBoard(MergeData mergeInfo)
    {
        if (mergeInfo.GetMergeBaseElementData(UID) is not { } record) return;
        InitAnimations(mergeInfo);
        if (TableData is { cooltimeSecond: > 0 } && record.IsWaiting(GameTimeManager.UtcNow.Ticks)) SetTimer();
    }

    // ---- the signs beside it

    public void InitAnimations(MergeData mergeInfo)
    {
        CheckEnableTweenExchange(mergeInfo);
        _iconTimeAlert.Node.Active = MergeSystemCommonLogic.CanUnlockByTouch(ID);
        _iconLastElement.Node.Active = LocalLogic.IsLastStage(ID);
        if (TableData is { rewardID: not 0 } or { obtainSpawnerID: not 0 } || ID == LocalLogic.Constants.mergePuzzleElementID) _tweenCanGetElement.Replay();
        CheckRewardBoxCanGenerate();
        UpdateSortingOrder();
    }

    /// No building wants it any more: it can become something else.
    public void CheckEnableTweenExchange(MergeData oldMergeInfo)
    {
        if (oldMergeInfo.GetMergeBaseElementData(UID) is not { } record) return;
        var canExchange = Global.MergeManagerForFakeServer.MergeSystemCommonLogic.CheckCanExchange(LocalLogic.MergeInfo, record);
        if (_iconExchange.Node.Active == canExchange) return;
        _iconExchange.Node.Active = canExchange;
        if (canExchange) _tweenCanExchange.Replay();
        else
        {
            _tweenCanExchange.Kill();
            _body.Scale = Vector2.One;
        }
    }

    /// A box that waits for nothing sparkles.
    public void CheckRewardBoxCanGenerate()
    {
        if (!Common.IsMergeElementID_RewardBox(ID) || MergeSystemCommonLogic.CanUnlockByTouch(ID) || _particleRewardBoxCanGenerate.Exists()) return;
        if (LocalLogic.MergeInfo.GetMergeBaseElementData(UID) is not { } record || record.IsWaiting(GameTimeManager.UtcNow.Ticks)) return;
        _particleRewardBoxCanGenerate = Template.Get("Merge/Misc/Effect/prticle_twinkle_rase_forBoard").Instantiate(World, Node);
    }

    public void SetTimer()
    {
        if (TableData is not { } row || LocalLogic.MergeInfo.GetMergeBaseElementData(UID) is not { UnlockTime: > 0 and var end }) return;
        DestroyTimer();
        _timer = Template.Get("Merge/Misc/mergeEmtIcon_timer_forBoard").Instantiate(World, _timerParentTransform).Require<CircularTimer>();
        _timer.SetTimes(end - TimeSpan.FromSeconds(row.cooltimeSecond).Ticks, end);
        _timer.OnEndAction += OnTimerEnd;
        UpdateSortingOrder();
    }

    public void OnTimerEnd()
    {
        DestroyTimer();
        MergeManager.I.MergeAnimationManager.PlayTweenConditionClear(LocalLogic.MergeInfo, this, false, null);
    }

    void DestroyTimer()
    {
        if (_timer.Exists()) _timer.Node.Destroy();
        _timer = null;
    }

    public override void UpdateSortingOrder()
    {
        base.UpdateSortingOrder();
        var order = _mergeElementView?.GetSortingOrder() ?? 0;
        _iconExchange.SortingOrder = _iconTimeAlert.SortingOrder = _iconLastElement.SortingOrder = order + 1;
        _timer?.SetSortingOrder(order);
    }

    /// In front of everything else on the board, or back among it.
    public void ChangeSortingLayer(int layer)
    {
        _iconExchange.SortingLayer = _iconTimeAlert.SortingLayer = _iconLastElement.SortingLayer = layer;
        _mergeElementView?.SetSortingLayer(layer);
    }

    // ---- hints

    public override void RecommendMerge() => _mergeElementView?.ShowRecommend(true);
    public override void ResetRecommendElement() => _mergeElementView?.ShowRecommend(false);
    public Node GetFingerParentTransform() => _fingerParentTransform;
    public Vector2 GetToastParentPosition() => _toastParentTransform.WorldPosition;

    // ---- moves: each answers what plays, for whoever waits for its end

    public Tween PlayTweenFlying(Vector2 worldPosition) => _tweenFlying.Replay(null, worldPosition);
    public Tween PlayTweenSpawn() => _tweenSpawn.Replay();
    public Tween PlayTweenGenerate() => _tweenGenerate.Replay();
    public Tween PlayTweenConditionClear() => _tweenConditionClear.Replay();
    public Tween PlayTweenRemove() => _mergeElementView?.PlayTweenRemove() ?? default;
    public Tween PlayTweenStuck() => _mergeElementView?.PlayTweenStuck() ?? default;

    /// It has just become what it is.
    public Tween PlayTweenUpdateElement()
    {
        LocalLogic.ShowBurst(Coord);
        return _tweenUpdateElement.Replay();
    }
}
