namespace Fernwick;

/// <summary>A thing, a box, a building site or a finished building on the merge board,
/// with its animations and the small icons beside its picture.</summary>
public sealed class MergeBaseElement : AMergeElement
{
    readonly Node _body = null!, _timerParent = null!;
    readonly Sprite _iconExchange = null!, _iconTimeAlert = null!, _iconLastElement = null!;
    Node? _particleRewardBoxCanGenerate;
    CircularTimer? _timer;

    public MergeElementData? TableData { get; private set; }
    public MergeElementView? MergeElementView { get; private set; }
    public override AMergeElementView? View => MergeElementView;
    public List<Coord> GetCoordOffsetList() => TableData?.GetCoordOffsetList() ?? [Coord.zero];

    public override void InitBeforeSetElementToBoard(int elementID, uint uid, int episodeID)
    {
        base.InitBeforeSetElementToBoard(elementID, uid, episodeID);
        TableData = DataManager.I.GetMergeElementData(elementID);
        if (TableData is null)
        {
            Log.Error("Merge", $"Not found MergeElementData. ID:{elementID}, elementUID:{uid}");
            return;
        }
        MergeElementView = Template.Get(FindViewPath(episodeID)).Instantiate(World, _body).Get<MergeElementView>();
        if (MergeElementView is null) Log.Error("Merge", $"merge element view is null. ID:{elementID}");
        else MergeElementView.SetInfo(elementID, uid, episodeID, TableData);
    }

    /// <summary>Returns the path of the template: of this episode, else of the first episode, else a common one,
    /// else the default for this kind of element.</summary>
    string FindViewPath(int episodeID)
    {
        const string folder = "Merge/ElementView/Base/";
        foreach (var path in (ReadOnlySpan<string>)[$"{folder}Episode_{episodeID}/mergeElementView_{ID}", $"{folder}Episode_1/mergeElementView_{ID}",
            $"{folder}Common/mergeElementView_{ID}"])
            if (World.Resources.Exists(path)) return path;
        var cells = GetCoordOffsetList().Count;
        if (MergeIDs.IsSite(ID)) return $"{folder}mergeElementView_Site_{cells}";
        return MergeIDs.IsLandmark(ID) ? $"{folder}mergeElementView_Landmark_{cells}" : $"{folder}mergeElementView_Default";
    }

    public void InitAfterSetElementToBoard(MergeData mergeInfo)
    {
        if (mergeInfo.GetMergeBaseElementData(UID) is not { } record) return;
        InitAnimations(mergeInfo);
        if (TableData is { cooltimeSecond: > 0 } && record.IsWaiting(GameTimeManager.UtcNow.Ticks)) SetTimer();
    }

    // ---- small icons

    /// <summary>Updates the icons. Elements under a cover have none.</summary>
    public void InitAnimations(MergeData mergeInfo)
    {
        CheckEnableTweenExchange(mergeInfo);
        _iconTimeAlert.Node.Active = !IsCovered && MergeRules.CanUnlockByTouch(ID);
        _iconLastElement.Node.Active = !IsCovered && MergePlay.IsLastStage(ID);
        CheckRewardBoxCanGenerate();
        Breathe();
        UpdateSortingOrder();
    }

    bool IsCovered =>
        MergePlay.MergeInfo.GetMergeBaseElementData(UID) is { } record && MergePlay.MergeInfo.GetMergeCoverElementData(record.coord) is not null;

    /// <summary>Makes the element grow and shrink slowly if a tap collects it, so that the player notices it.</summary>
    void Breathe()
    {
        if (IsCovered || _body.Scale != Vector2.One || TableData is not ({ rewardID: not 0 } or { obtainSpawnerID: not 0 })
            && !MergeRules.IsPuzzlePiece(ID))
            return;
        World.Tweens.Kill(_body);
        _body.ScaleTo(1.07f, 0.7f).Ease(Ease.InOutSine).Loops(-1, yoyo: true);
    }

    /// <summary>Shows the exchange icon once no building site wants the element any more.</summary>
    public void CheckEnableTweenExchange(MergeData oldMergeInfo)
    {
        if (oldMergeInfo.GetMergeBaseElementData(UID) is not { } record) return;
        _iconExchange.Node.Active = !IsCovered
            && Global.MergeHost.MergeRules.CheckCanExchange(MergePlay.MergeInfo, record);
    }

    /// <summary>Adds sparkles to a box that can be opened now.</summary>
    public void CheckRewardBoxCanGenerate()
    {
        if (!MergeIDs.IsRewardBox(ID) || MergeRules.CanUnlockByTouch(ID) || _particleRewardBoxCanGenerate is not null)
            return;
        if (IsCovered || MergePlay.MergeInfo.GetMergeBaseElementData(UID) is not { } record || record.IsWaiting(GameTimeManager.UtcNow.Ticks))
            return;
        _particleRewardBoxCanGenerate = Template.Get("Merge/Misc/Effect/particle_twinkle_rase_forBoard").Instantiate(World, Node);
    }

    public void SetTimer()
    {
        if (TableData is not { } row || MergePlay.MergeInfo.GetMergeBaseElementData(UID) is not { UnlockTime: > 0 and var end }) return;
        DestroyTimer();
        _timer = Template.Get("Merge/Misc/mergeEmtIcon_timer_forBoard").Instantiate(World, _timerParent).Require<CircularTimer>();
        _timer.SetTimes(end - TimeSpan.FromSeconds(row.cooltimeSecond).Ticks, end);
        _timer.OnEndAction += OnTimerEnd;
        UpdateSortingOrder();
    }

    public void OnTimerEnd()
    {
        DestroyTimer();
        MergeManager.I.MergeAnimationManager.PlayTweenConditionClear(this, false);
    }

    void DestroyTimer()
    {
        _timer?.Node.Destroy();
        _timer = null;
    }

    public override void UpdateSortingOrder()
    {
        base.UpdateSortingOrder();
        var order = MergeElementView?.GetSortingOrder() ?? 0;
        _iconExchange.SortingOrder = _iconTimeAlert.SortingOrder = _iconLastElement.SortingOrder = order + 1;
        _timer?.SetSortingOrder(order);
    }

    /// <summary>Draws the element in front of everything else (`SortingLayers.BEAction`), or in its usual order again (`SortingLayers.BE`).</summary>
    public void ChangeSortingLayer(int layer)
    {
        _iconExchange.SortingLayer = _iconTimeAlert.SortingLayer = _iconLastElement.SortingLayer = layer;
        MergeElementView?.SetSortingLayer(layer);
    }

    // ---- hints

    public override void RecommendMerge() => MergeElementView?.ShowRecommend(true);
    public void ResetRecommendElement() => MergeElementView?.ShowRecommend(false);

    /// <summary>Parent for hints, so that they move with the picture.</summary>
    public Node Body => _body;

    // ---- animations; each returns its tween, so that callers can wait for its end

    public Tween PlayTweenFlying(Vector2 worldPosition, float seconds = 0.14f)
    {
        World.Tweens.Kill(Node);
        return Node.MoveWorldTo(worldPosition, seconds).Ease(Ease.InOutQuad);
    }

    /// <summary>Shows how the element lands: flat first, then tall.</summary>
    public Tween PlayTweenSpawn() => PlayScales((new(1.16f, 0.84f), 0.07f), (new(0.94f, 1.08f), 0.09f), (Vector2.One, 0.08f));

    /// <summary>Lets the element jump, for joy or because it brings something.</summary>
    public Tween PlayTweenGenerate() => PlayScales((new(1.12f, 0.86f), 0.08f), (new(0.92f, 1.14f), 0.08f), (Vector2.One, 0.1f));
    public Tween PlayTweenConditionClear() => PlayScales((new(1.2f), 0.12f), (Vector2.One, 0.14f));
    public Tween PlayTweenRemove() => MergeElementView?.PlayTweenRemove() ?? default;
    public Tween PlayTweenStuck() => MergeElementView?.PlayTweenStuck() ?? default;

    /// <summary>Lets the element appear with sparks, after a merge or a change.</summary>
    public Tween PlayTweenUpdateElement()
    {
        MergePlay.ShowBurst(Node);
        _body.Scale = new(0.3f);
        return PlayScales((new(1.2f), 0.14f), (Vector2.One, 0.12f));
    }

    Tween PlayScales(params ReadOnlySpan<(Vector2 Scale, float Seconds)> steps)
    {
        World.Tweens.Kill(_body);
        var sequence = _body.Sequence();
        foreach (var (scale, seconds) in steps) sequence.Append(_body.ScaleTo(scale, seconds).Ease(Ease.OutQuad));
        return sequence.OnComplete(Breathe);
    }
}
