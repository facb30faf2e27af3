namespace Fernwick;

/// <summary>Animates elements that merge, change, come and go. The player may go on during an animation,
/// so each animation reads the record again at its end.</summary>
public sealed partial class MergeAnimationManager
{
    const float JoyDelay = 0.45f, JoyStep = 0.03f, ShineStep = 0.16f;

    /// <summary>Lowest stage of a merge result that gets a shining effect.</summary>
    const int HighStage = 5;

    /// <summary>Takes the element off its cell and moves it to a point, in front of all other elements.</summary>
    static Tween LetFly(MergeBaseElement element, Vector2 target, float seconds)
    {
        MergePlay.RemoveMergeBaseElementFromBoard(element);
        element.ChangeSortingLayer(SortingLayers.BEAction);
        return element.PlayTweenFlying(target, seconds);
    }

    // ---- merges

    /// <summary>`opensCover`: the merge opens the cover of the target cell, so its result is shown after the cover.</summary>
    public void PlayTweenMergeFlying(MergeBaseElement fromElement, MergeBoardCell targetCell, bool opensCover, Action? doActionAfterMergeFlying) =>
        After(LetFly(fromElement, targetCell.Node.WorldPosition, 0.12f), () =>
        {
            fromElement.Destroy();
            if (!opensCover) ShowMerged(targetCell.Coord);
            doActionAfterMergeFlying?.Invoke();
        });

    void ShowMerged(Coord coord)
    {
        var isNew = MergePlay.MergeInfo.GetMergeBaseElementData(coord) is { } record && !MergePlay.HasShown(record.ID);
        World.Sounds.Play("sfx_mergeMode_element_merge");
        if (MergePlay.UpdateBaseElement(MergePlay.MergeInfo, coord) is not { } merged) return;
        PlayTweenUpdate(merged);
        if (isNew)
        {
            World.Sounds.Play("sfx_mergeMode_element_new");
            MergePlay.OnNewThing?.Invoke();
        }
        if (isNew || merged.TableData?.Stage_Cooked >= HighStage)
            Template.Get($"Merge/Misc/Effect/{(isNew ? "NewThing" : "HighMerge")}").Instantiate(World, merged.Node);
    }

    public void PlayTweenUpdate(MergeBaseElement element) => After(element.PlayTweenUpdateElement());

    // ---- changes

    public void PlayTweenChange(Coord touchCoord)
    {
        if (Board.GetCell(touchCoord)?.MergeBaseElement is not { } element) return;
        World.Sounds.Play(MergeIDs.IsRewardBox(element.ID) ? "sfx_mergeMode_reward_get" : "sfx_mergeMode_reward_swap");
        After(element.PlayTweenRemove(), () =>
        {
            if (MergePlay.UpdateBaseElement(MergePlay.MergeInfo, touchCoord) is { } changed) PlayTweenUpdate(changed);
        });
    }

    public void PlayTweenExchange(MergeBaseElement element) => PlayTweenChange(element.Coord);

    public void PlayTweenConditionClear(MergeBaseElement element, bool isTimerStart) => After(element.PlayTweenConditionClear(), () =>
    {
        if (isTimerStart) World.Sounds.Play("sfx_mergeMode_common_beginCooltime");
        MergePlay.UpdateBaseElement(MergePlay.MergeInfo, element.Coord);
    });

    // ---- building sites

    public void PlayTweenConsumeFlying(MergeData oldMergeInfo, MergeBaseElement touchElement, MergeBaseElement site, Vector2 targetPos,
        bool isChange, Action? doActionAfterConsume)
    {
        var (coord, goalCoord) = (touchElement.Coord, site.Coord);
        if (isChange) NoteFinishedGoal(oldMergeInfo, site.ID);
        Template.Get("Merge/Misc/Effect/ToSite").Instantiate(World, touchElement.Node);
        After(LetFly(touchElement, targetPos, 0.26f), () =>
        {
            touchElement.Destroy();
            if (isChange) Continue();
            else MergePlay.ShowDelivery(goalCoord, Continue);

            void Continue()
            {
                Board.CheckEnableAllTweenExchange(oldMergeInfo);
                if (!isChange) MergePlay.UpdateRecommendLandmarkIcon();
                doActionAfterConsume?.Invoke();
            }
        });
        MergePlay.RecommendConsume(coord, goalCoord);
    }

    /// <summary>Tells the bar of spawners that the star of this building will arrive soon.</summary>
    static void NoteFinishedGoal(MergeData mergeInfo, int siteID)
    {
        var tables = Global.MergeHost.MergeChains;
        var goalID = tables.GetGoalElementID(siteID);
        var slot = mergeInfo.GetMergeSpawnerIndex(tables.GetSpawnerGroupIDForGoal(mergeInfo.currentEpisodeID, goalID));
        MergePlay.AwaitLandmarkStar?.Invoke(slot, goalID);
    }

    public void PlayTweenConsumeChange(Coord siteCoord, Action? consumeCallback)
    {
        World.Sounds.Play("sfx_mergeMode_element_landmarkComplete");
        var goal = MergePlay.UpdateBaseElement(MergePlay.MergeInfo, siteCoord);
        if (goal?.ID == MergePlay.Constants.mergeShipElementID)
        {
            Board.ActiveShipObject(true);
            Board.PlayShipAnim_Idle();
            Board.DestroyShipCell();
            goal = null;
        }
        After(goal?.MergeElementView is { } view ? Wait.For(ProcessFeast(goal, view)) : default, () => consumeCallback?.Invoke());
    }

    /// <summary>Shows the finished building in front of everything else, and lets the things on the board jump.</summary>
    IEnumerator<Wait> ProcessFeast(MergeBaseElement goal, MergeElementView view)
    {
        try
        {
            goal.ChangeSortingLayer(SortingLayers.BEAction);
            var seconds = view.PlayFeast();
            StartRoutine(ProcessJoy(goal.Node.WorldPosition));
            yield return Wait.Seconds(seconds);
        }
        finally
        {
            if (goal.Exists())
            {
                view.EndFeast();
                goal.ChangeSortingLayer(SortingLayers.BE);
            }
        }
    }

    /// <summary>Lets all uncovered elements jump, the nearest first.</summary>
    static IEnumerator<Wait> ProcessJoy(Vector2 from)
    {
        yield return Wait.Seconds(JoyDelay);
        foreach (var cell in Board.Cells.OrderBy(cell => Vector2.Distance(cell.Node.WorldPosition, from)).ToArray())
        {
            if (!cell.Exists() || cell is not { MergeCoverElement: null, MergeBaseElement: { } element } || element.Coord != cell.Coord) continue;
            element.PlayTweenGenerate();
            yield return Wait.Seconds(JoyStep);
        }
    }

    /// <summary>Celebrates a finished island: night falls, and each building shines, from left to right.</summary>
    public IEnumerator<Wait> ProcessIslandReady(float seconds)
    {
        World.Sounds.Play("sfx_mergeMode_island_ready");
        Template.Get("Merge/Misc/Effect/IslandReady").Instantiate(World, Board.Node);
        var goals = FindLandmarks();
        try
        {
            yield return Wait.Seconds(JoyDelay);
            foreach (var goal in goals)
            {
                goal.ChangeSortingLayer(SortingLayers.BEAction);
                goal.PlayTweenGenerate();
                yield return Wait.Seconds(ShineStep);
            }
            yield return Wait.Seconds(seconds - JoyDelay - goals.Length * ShineStep);
        }
        finally
        {
            foreach (var goal in goals) if (goal.Exists()) goal.ChangeSortingLayer(SortingLayers.BE);
        }
    }

    /// <summary>Returns the finished buildings from left to right.</summary>
    static MergeBaseElement[] FindLandmarks() =>
        [.. Board.Cells.Select(static cell => cell.MergeBaseElement).OfType<MergeBaseElement>().Distinct()
            .Where(static element => MergeIDs.IsLandmark(element.ID)).OrderBy(static element => element.Node.WorldPosition.X)];

    /// <summary>Lets all buildings jump, one after the other, to greet a player who comes to look at them.</summary>
    public IEnumerator<Wait> ProcessHello()
    {
        foreach (var landmark in FindLandmarks())
        {
            if (landmark.Exists()) landmark.PlayTweenGenerate();
            yield return Wait.Seconds(ShineStep);
        }
    }

    // ---- new elements

    public void PlayTweenGenerate(MergeData mergeInfo, MergeBaseElementData generated, MergeBoardCell touchCell, MergeBoardCell generatedCell,
        Action? changeCallback) =>
        After(touchCell.MergeBaseElement?.PlayTweenGenerate() ?? default, () =>
        {
            PlayTweenGenerateFlying(mergeInfo, generated, touchCell.Node.WorldPosition, generatedCell.Node.WorldPosition, null);
            changeCallback?.Invoke();
        });

    public void PlayTweenGenerateFlying(MergeData mergeInfo, MergeBaseElementData generated, Vector2 startPos, Vector2 targetPos, Action? onEnd)
    {
        if (MergePlay.CreateMergeBaseElementToTargetPos(mergeInfo, generated, startPos) is not { } element)
        {
            onEnd?.Invoke();
            return;
        }
        element.ChangeSortingLayer(SortingLayers.BEAction);
        After(element.PlayTweenFlying(targetPos, 0.24f), () =>
        {
            World.Sounds.Play("sfx_mergeMode_reward_get");
            After(Land(element, generated.coord), () => onEnd?.Invoke());
        });
    }

    /// <summary>Puts an element into its cell after a flight. Destroys the flying object if the element has merged meanwhile, or if the cell already
    /// shows the element with another object.</summary>
    static Tween Land(MergeBaseElement element, Coord coord)
    {
        var shown = Board.GetCell(coord)?.MergeBaseElement;
        if (MergePlay.MergeInfo.GetMergeBaseElementData(coord)?.UID != element.UID || shown != element && shown?.UID == element.UID)
        {
            element.Destroy();
            return default;
        }
        MergePlay.SetMergeBaseElementToBoard(coord, element);
        element.Node.Place(default);
        element.ChangeSortingLayer(SortingLayers.BE);
        return element.PlayTweenSpawn();
    }

    /// <summary>Flies a new element from the button of its spawner, in front of the screens.</summary>
    public void PlayTweenSpawn(MergeBaseElement element, MergeBoardCell targetCell, Vector2 spawnerWorldPos)
    {
        World.Sounds.Play("sfx_mergeMode_spawner_spawnElement");
        element.Node.WorldPosition = spawnerWorldPos;
        element.View?.ChangeLayer(RenderLayers.OverUI);
        After(LetFly(element, targetCell.Node.WorldPosition, 0.2f), () =>
        {
            element.View?.ChangeLayer(RenderLayers.Default);
            After(Land(element, targetCell.Coord));
        });
    }

    // ---- removal

    public void PlayTweenDiscard(MergeBaseElement element)
    {
        if (Board.GetCell(element.Coord) is { } cell) Template.Get("Merge/Misc/Effect/particle_dust").Instantiate(World, cell.Node);
        Remove(element, "sfx_mergeMode_element_discard");
    }

    public void PlayElementSell(MergeBaseElement element, int coins)
    {
        FlyGain(CurrencyType.Coin, coins, ToScreens(element.Node.WorldPosition));
        Remove(element, "sfx_mergeMode_element_sell");
    }

    void Remove(MergeBaseElement element, string sound)
    {
        MergePlay.RemoveMergeBaseElementFromBoard(element);
        World.Sounds.Play(sound);
        After(element.PlayTweenRemove(), element.Destroy);
    }

    // ---- moves and refusals

    public void PlayTweenSwapFlying(MergeBaseElement touchElement, MergeBaseElement releaseElement, Action? onEnd)
    {
        var (touchCell, releaseCell) = (Board.GetCell(touchElement.Coord)!, Board.GetCell(releaseElement.Coord)!);
        touchElement.PlayTweenFlying(releaseCell.Node.WorldPosition);
        After(releaseElement.PlayTweenFlying(touchCell.Node.WorldPosition), () =>
        {
            touchElement.Node.SetParent(releaseCell.Node);
            releaseElement.Node.SetParent(touchCell.Node);
            touchElement.Node.Place(default);
            releaseElement.Node.Place(default);
            onEnd?.Invoke();
        });
    }

    public void PlayTweenReturnToCell(MergeBaseElement element)
    {
        if (Board.GetCell(element.Coord) is { } cell)
            After(element.PlayTweenFlying(cell.Node.WorldPosition), () =>
            {
                MergePlay.PutBackElementAt(cell.Coord);
                MergePlay.PlayLanding();
            });
    }

    public void PlayTweenStuck(MergeBaseElement element)
    {
        World.Sounds.Play("sfx_element_click_wrong");
        After(element.PlayTweenStuck());
    }

    public void PlayTweenStuck(MergeCoverElement coverElement)
    {
        World.Sounds.Play("sfx_element_click_wrong");
        After(coverElement.PlayTweenStuck());
    }

    // ---- covers

    /// <summary>Plays the opening of the cover over a merge, then shows the result.</summary>
    public void PlayTweenUnlockMergeCover(Coord coord, Action? callback) => Open(coord, () =>
    {
        ShowMerged(coord);
        callback?.Invoke();
    });

    /// <summary>Plays the opening of a cover beside an opened cell. The cover disappears, or becomes the next one: thick fog gets thin.</summary>
    public void PlayTweenUnlockSideCover(MergeData mergeInfo, Coord coord, Action? recommendCallback)
    {
        if (MergePlay.MergeInfo.GetMergeCoverElementData(coord) is null)
        {
            Open(coord, () =>
            {
                Board.CheckEnableAllTweenExchange(mergeInfo);
                recommendCallback?.Invoke();
            });
        }
        else After(MergePlay.UpdateCoverElement(MergePlay.MergeInfo, coord)?.ChangeCloud2ToCloud1() ?? default, () => recommendCallback?.Invoke());
    }

    /// <summary>Plays the opening only for the cover's own cell, so that a large cover opens once.</summary>
    void Open(Coord coord, Action next)
    {
        var cover = Board.GetCell(coord)?.MergeCoverElement;
        After(cover is not null && cover.Coord == coord ? cover.PlayAnimCloud1Remove() : default, () =>
        {
            if (cover?.Coord == coord) MergePlay.UpdateCoverElement(MergePlay.MergeInfo, coord);
            next();
        });
    }

    // ---- experience of spawners

    /// <summary>Flies a point of experience from a merge to the spawner's button.</summary>
    public void PlayTweenExpFlying(Node slot, Vector2 startPos, Action? callback)
    {
        var point = Template.Get("Merge/Misc/Effect/mergeEft_getPoint").Instantiate(World, slot);
        point.WorldPosition = startPos;
        After(point.MoveTo(Vector2.Zero, 0.5f).Ease(Ease.InQuad), () =>
        {
            point.Destroy();
            callback?.Invoke();
        });
    }
}
