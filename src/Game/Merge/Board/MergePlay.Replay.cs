namespace Fernwick;

/// <summary>Plays the steps that the rules have taken. The record already holds their result. Each sequence of steps runs to its end, even if an
/// element is missing, because screens wait for that end.</summary>
public sealed partial class MergePlay
{
    /// <summary>`SecondsOfLandmark`: seconds that a finished building is shown before its reward opens.
    /// `SecondsOfIsland`: seconds of the celebration of a finished island.</summary>
    const float SecondsOfLandmark = 1, SecondsOfIsland = 2.8f;

    int _playingConsumeSequenceCount;

    /// <summary>True while a thing flies to a building site, and while a finished building and its presents are shown.</summary>
    public bool IsPlayingConsumeSequence() => _playingConsumeSequenceCount > 0;

    /// <summary>Called when the player leaves the board, which stops running sequences before their end.</summary>
    public void ForgetSequences() => _playingConsumeSequenceCount = 0;

    static MergeBaseElement? ElementAt(Coord coord) => Board.GetCell(coord)?.MergeBaseElement;

    public void DoActions(List<AAction>? actionList, MergeData mergeInfo)
    {
        if (actionList is null or []) return;
        List<AAction> merges = [], consumes = [];
        // `OrderBy` keeps steps of the same kind in their order.
        foreach (var action in actionList.OrderBy(static action => action.mergeActionType))
        {
            switch (action)
            {
                case Action_Consume or Action_GenerateOnSiteDie or Action_RewardOnSiteDie or Action_RewardOnIslandReady:
                    consumes.Add(action);
                    break;
                case Action_Change change:
                    if (mergeInfo.GetMergeBaseElementData(change.UID) is not { } changed) break;
                    var isGoal = MergeIDs.IsLandmark(changed.ID);
                    (isGoal ? consumes : merges).Add(change);
                    if (isGoal) MergeLogs.SendMergeGoalLog(changed.ID);
                    break;
                case Action_Merge or Action_SpawnerGetExp or Action_UnlockMergeCover or Action_UnlockSideCover or Action_Generate
                    or Action_GeneratePuzzlePiece:
                    merges.Add(action);
                    break;
                default: DoAction(action, mergeInfo); break;
            }
        }
        DoMergeSequence(merges, mergeInfo);
        DoConsumeSequence(consumes, mergeInfo);
    }

    static T? First<T>(List<AAction> actions) where T : AAction
    {
        foreach (var action in actions) if (action is T found) return found;
        return null;
    }

    // ---- single steps

    void DoAction(AAction action, MergeData mergeInfo)
    {
        switch (action)
        {
            case Action_Move move:
                if (ElementAt(move.fromCoord) is { } moved && Board.GetCell(move.toCoord) is { } target)
                    MoveMergeBaseElement(moved, Board.GetCell(move.fromCoord)!, target);
                break;
            case Action_Swap swap:
                if (ElementAt(swap.touchCoord) is { } touched && ElementAt(swap.releaseCoord) is { } released)
                    SwapMergeBaseElement(touched, released, Board.GetCell(swap.touchCoord)!, Board.GetCell(swap.releaseCoord)!);
                else Log.Error("Merge",
                    $"[Local][Action_Swap] Error - Element is null. touchCoord:{swap.touchCoord}, releaseCoord:{swap.releaseCoord}");
                break;
            case Action_ObtainSpawner { isSuccess: true } obtained:
                if (ElementAt(obtained.touchCoord) is not { } spawner) break;
                var position = spawner.Node.WorldPosition;
                DestroyMergeBaseElement(obtained.touchCoord);
                if (obtained.spawnerID != 0) OnObtainSpawner?.Invoke(obtained.spawnerSlotIndex, position);
                break;
            case Action_Reward { isSuccess: true } reward:
                if (ElementAt(reward.touchCoord) is { } rewarding) Animations.PlayObtainElement(rewarding);
                break;
            case Action_GetPuzzlePiece piece:
                if (ElementAt(piece.touchCoord) is { } found) Animations.PlayObtainElement(found, AwaitPuzzlePiece(piece.isReward));
                PuzzleLogs.SendObtainEpisodePuzzlePieceLog(mergeInfo.currentEpisodeID);
                break;
            case Action_Discard discard:
                if (ElementAt(discard.discardedCoord) is { } discarded) Animations.PlayTweenDiscard(discarded);
                break;
            case Action_Sell sell:
                if (ElementAt(sell.discardedCoord) is { } sold) Animations.PlayElementSell(sold, sell.obtainedCoin);
                break;
            case Action_Exchange exchange:
                if (ElementAt(exchange.discardedCoord) is { } exchanged) Animations.PlayTweenExchange(exchanged);
                break;
            case Action_SkipCooltime { errorCode: ProtocolErrorCode.Success } skip:
                Board.FindMergeBaseElement(skip.elementUID)?.OnTimerEnd();
                World.Current.Sounds.Play("sfx_mergeMode_common_skipCooltime");
                break;
            case Action_SkipSpawnerCooltime { errorCode: ProtocolErrorCode.Success }:
                World.Current.Sounds.Play("sfx_mergeMode_common_skipCooltime");
                break;
        }
    }

    bool _hasPieceWithReward;

    /// <summary>Called when a puzzle piece sets off for the album. Returns what to do when the piece arrives. If a new piece has brought a reward,
    /// the puzzle opens with the last free piece of the board, and until then the island takes no touches.</summary>
    Action AwaitPuzzlePiece(bool isReward)
    {
        // If this is the only new piece, the player has already seen the earlier ones in the album.
        _hasPieceWithReward = isReward || _hasPieceWithReward && Global.Notes!.notShownDirection_EpisodePuzzlePieceList.Count > 1;
        if (!_hasPieceWithReward || MergeRules.HasFreePuzzlePiece(MergeInfo) || IsPlayingConsumeSequence()) return () => ShowAlbumCount?.Invoke();
        _hasPieceWithReward = false;
        var dimmer = TopDimmer.I?.Hold("MergePlay.AwaitPuzzlePiece");
        return () =>
        {
            dimmer?.Dispose();
            ShowAlbumCount?.Invoke();
            if (Manager.Node.IsActive) PopupManager.I.Push(PopupID.EpisodePuzzle, MergeInfo.currentEpisodeID);
        };
    }

    public static bool HasUnseenPiece => Global.Notes!.notShownDirection_EpisodePuzzlePieceList.Count > 0;

    // ---- merges and their results

    void DoMergeSequence(List<AAction> actions, MergeData mergeInfo)
    {
        var (generate, change) = (First<Action_Generate>(actions), First<Action_Change>(actions));
        if (First<Action_Merge>(actions) is { } merge)
            DoAction_Merge(merge, First<Action_UnlockMergeCover>(actions) is not null, () => DoAfterMerge(actions, mergeInfo, merge.pairCoord));
        else if (generate is not null)
            DoAction_Generate(generate, mergeInfo, Coord.none, change is null ? null : () => DoAction_Change(change, true));
        else if (change is not null) DoAction_Change(change, false);
    }

    static void DoAction_Merge(Action_Merge merge, bool opensCover, Action afterFlight)
    {
        if (ElementAt(merge.touchCoord) is not { } element) Log.Error("Merge", $"element is null. coord:{merge.touchCoord}");
        else if (merge.errorCode == ProtocolErrorCode.Fail) Animations.PlayTweenStuck(element);
        else if (Board.GetCell(merge.pairCoord) is { } target) Animations.PlayTweenMergeFlying(element, target, opensCover, afterFlight);
    }

    void DoAfterMerge(List<AAction> actions, MergeData mergeInfo, Coord mergedCoord)
    {
        if (First<Action_SpawnerGetExp>(actions) is { } exp) DoAction_SpawnerGetExp(exp, mergeInfo, mergedCoord);
        void Recommend() => RecommendConsume(false);
        if (First<Action_UnlockMergeCover>(actions) is { } unlock)
            foreach (var coord in unlock.coordList) Animations.PlayTweenUnlockMergeCover(coord, Recommend);
        else Recommend();
        foreach (var action in actions)
            if (action is Action_UnlockSideCover side)
                foreach (var coord in side.coordList) Animations.PlayTweenUnlockSideCover(mergeInfo, coord, Recommend);

        if (First<Action_GeneratePuzzlePiece>(actions) is { } piece)
            LetFly(mergeInfo, mergeInfo.GetMergeBaseElementData(piece.generatedUID), mergedCoord,
                () => OnLessonMoment?.Invoke(TutorialConditionType.GeneratePuzzlePiece));
        if (First<Action_Generate>(actions) is { } generate) DoAction_Generate(generate, mergeInfo, mergedCoord, null);
    }

    void DoAction_SpawnerGetExp(Action_SpawnerGetExp exp, MergeData mergeInfo, Coord mergedCoord)
    {
        if (mergeInfo.GetMergeSpawnerUserDataAt(exp.spawnerSlotIndex) is null || Board.GetCell(mergedCoord) is not { } cell) return;
        var screenPoint = Manager.CameraManager.Camera_Merge.ToScreen(cell.Node.WorldPosition);
        (exp.newSpawnerID != 0 ? OnUpgradeSpawner : OnSetSpawnerExp)?.Invoke(exp.spawnerSlotIndex, screenPoint);
    }

    /// <summary>Moves a new element from the cell `fromCoord` to its own cell.</summary>
    static void LetFly(MergeData mergeInfo, MergeBaseElementData? made, Coord fromCoord, Action? arrived = null)
    {
        if (made is not null && Board.GetCell(fromCoord) is { } from && Board.GetCell(made.coord) is { } to)
            Animations.PlayTweenGenerateFlying(mergeInfo, made, from.Node.WorldPosition, to.Node.WorldPosition, arrived);
    }

    static void DoAction_Generate(Action_Generate generate, MergeData mergeInfo, Coord mergedCoord, Action? changeCallback)
    {
        var made = mergeInfo.GetMergeBaseElementData(generate.generatedCoord);
        if (mergedCoord != Coord.none) LetFly(mergeInfo, made, mergedCoord);
        else if (changeCallback is null && generate.isDie) Animations.PlayTweenChange(generate.touchCoord);
        else if (made is not null && Board.GetCell(generate.touchCoord) is { } from && Board.GetCell(made.coord) is { } to)
            Animations.PlayTweenGenerate(mergeInfo, made, from, to, changeCallback);
        else changeCallback?.Invoke();
    }

    /// <summary>Shows an element that has replaced another one, unless the record doesn't have the new element any more.</summary>
    void DoAction_Change(Action_Change change, bool isGenerate)
    {
        if (MergeInfo.GetMergeBaseElementData(change.UID) is not { } record) return;
        // If the box has also brought a reward, the animation of the reward has already removed the picture of the box.
        if (ElementAt(record.coord) is not { } old || isGenerate && MergeIDs.IsRewardBox(record.ID))
        {
            if (UpdateBaseElement(MergeInfo, record.coord) is { } made) Animations.PlayTweenUpdate(made);
        }
        else if (MergeIDs.IsRewardBox(record.ID)) Animations.PlayTweenConditionClear(old, true);
        else Animations.PlayTweenChange(record.coord);
    }

    // ---- deliveries to building sites

    void DoConsumeSequence(List<AAction> actions, MergeData mergeInfo)
    {
        if (First<Action_Consume>(actions) is not { } consume) return;
        _playingConsumeSequenceCount++;
        if (First<Action_RewardOnIslandReady>(actions) is { } ready) PrepareIslandReward(ready.rewardID);
        var goal = First<Action_Change>(actions) is { } change ? mergeInfo.GetMergeBaseElementData(change.UID) : null;
        var isStanding = false;
        var present = goal is null ? default : ShowPresent(actions, goal.ID, () => isStanding);
        DoAction_Consume(consume, mergeInfo, position =>
        {
            if (goal is null) EndConsumeSequence();
            else Animations.PlayTweenConsumeChange(goal.coord, () =>
            {
                isStanding = true;
                ShowFinishedGoal(actions, mergeInfo, goal, position, present);
            });
        });
    }

    void EndConsumeSequence() => _playingConsumeSequenceCount = Math.Max(_playingConsumeSequenceCount - 1, 0);

    /// <summary>Called when a finished building and its presents have been shown. Lessons may begin now.</summary>
    void EndFeast()
    {
        EndConsumeSequence();
        OnFeastOver?.Invoke();
        OnLessonMoment?.Invoke(TutorialConditionType.LobbyInputEnabled);
    }

    static void DoAction_Consume(Action_Consume consume, MergeData mergeInfo, Action<Vector2> afterConsume)
    {
        if (ElementAt(consume.touchedCoord) is not { } element) afterConsume(default);
        else if (consume.errorCode == ProtocolErrorCode.Fail)
        {
            Animations.PlayTweenStuck(element);
            afterConsume(default);
        }
        else if (ElementAt(consume.goalElementCoord) is not { } goal) afterConsume(default);
        else
        {
            var position = goal.MergeElementView?.FindPlaceFor(element.ID) ?? goal.Node.WorldPosition;
            Animations.PlayTweenConsumeFlying(mergeInfo, element, goal, position, consume.isChange, () => afterConsume(position));
        }
    }

    /// <summary>Shows the star of a finished building, the element that the building leaves, and its present, all at the same time. If the island is
    /// finished, celebrates that afterwards.</summary>
    void ShowFinishedGoal(List<AAction> actions, MergeData mergeInfo, MergeBaseElementData goal, Vector2 position, Wait present)
    {
        var parts = 3;
        Animations.MoveObtainedLandmarkEffect(mergeInfo, goal.UID, EndPart);
        if (First<Action_GenerateOnSiteDie>(actions) is { } left && mergeInfo.GetMergeBaseElementData(left.generatedElementUID) is { } made
            && Board.GetCell(made.coord) is { } cell)
            Animations.PlayTweenGenerateFlying(mergeInfo, made, position, cell.Node.WorldPosition, EndPart);
        else EndPart();
        if (Manager.Node.IsActive) Manager.StartRoutine(AwaitPresent());
        else EndPart();

        IEnumerator<Wait> AwaitPresent()
        {
            yield return present;
            EndPart();
        }

        void EndPart()
        {
            if (--parts != 0) return;
            if (Episodes.CheckComplete(mergeInfo) && Manager.Node.IsActive) Manager.StartRoutine(ShowEpisodeClear(EndFeast));
            else EndFeast();
        }
    }

    /// <summary>Shows the present of a building once the finished building stands on the board.
    /// The record has the present already, but the counters leave it out until then.</summary>
    Wait ShowPresent(List<AAction> actions, int goalElementID, Func<bool> isStanding)
    {
        if (First<Action_RewardOnSiteDie>(actions) is not { } given || DataManager.I.GetRewardData(given.rewardID) is not { } reward) return default;
        return UIReward.Show(MergeTitles.GetMergeElementTitle(MergeInfo.currentEpisodeID, goalElementID), reward, new()
        {
            Box = RewardBoxType.MergeNewBuildingReward,
            After = Wait.For(ProcessLook()),
            DressBox = box => box.Require<UIMergeElementIcon>().SetInfo(goalElementID),
        });

        IEnumerator<Wait> ProcessLook()
        {
            while (!isStanding()) yield return Wait.NextFrame;
            yield return Wait.Seconds(SecondsOfLandmark);
        }
    }

    /// <summary>Reward for the finished island. The record has it already; the player sees it after the celebration of the island.</summary>
    Wait _islandReward;
    bool _isIslandRewardDue;

    void PrepareIslandReward(int rewardID)
    {
        _isIslandRewardDue = false;
        _islandReward = UIReward.Show(StringDataManager.I.GetString($"episode_roadmap.page.main.{MergeInfo.currentEpisodeID}.0.title.island_name"),
            DataManager.I.GetRewardData(rewardID)!, new()
            {
                Box = RewardBoxType.EpisodePuzzle_3rd,
                After = Wait.For(ProcessFeast()),
                DressBox = Global.Player!.HasBuiltLastIsland ? UIReward.Celebrate : null,
            });

        IEnumerator<Wait> ProcessFeast()
        {
            while (!_isIslandRewardDue && Manager.Node.IsActive) yield return Wait.NextFrame;
        }
    }

    IEnumerator<Wait> ShowEpisodeClear(Action onEnd)
    {
        yield return Wait.For(Animations.ProcessIslandReady(SecondsOfIsland));
        Manager.IsEpisodeClear = true;
        ShowNewEpisodeButton?.Invoke();
        PopupManager.I.Push(PopupID.NoneReward);
        while (PopupManager.I.Contains(PopupID.NoneReward)) yield return Wait.NextFrame;
        _isIslandRewardDue = true;
        yield return _islandReward;
        _islandReward = default;
        TidyLastIsland(onEnd);
    }
}
