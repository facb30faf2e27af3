namespace Fernwick;

/// <summary>Animates the end of an island and the beginning of the next one. Touches are blocked meanwhile.</summary>
public sealed partial class MergeAnimationManager
{
    const float Pause = 0.3f, ThingStep = 0.06f, UnpackSeconds = 0.3f, ShipAhead = 0.9f, CloudSeconds = 0.9f;

    /// <summary>True while the end of an island or the beginning of the next one is shown. The record may already be on the next island.</summary>
    public bool IsChangingEpisode { get; private set; }

    public void PlayClearEpisode(MergeData mergeInfo, Action? onEnd) =>
        PlayAlone(ProcessPlayClearEpisode(mergeInfo), "MergeAnimationManager.ProcessPlayClearEpisode", onEnd);
    public void PlayTidyLastIsland(MergeData mergeInfo, Action onEnd) =>
        PlayAlone(ProcessTidy(mergeInfo), "MergeAnimationManager.ProcessTidy", onEnd);
    public void PlayStartNextEpisode(MergeData mergeInfo, Action? onEnd) =>
        PlayAlone(ProcessPlayStartNextEpisode(mergeInfo), "MergeAnimationManager.ProcessPlayStartNextEpisode", onEnd);

    /// <summary>Blocks touches while `steps` run. Calls `onEnd` even if they fail or are interrupted.</summary>
    void PlayAlone(IEnumerator<Wait> steps, string dimmerID, Action? onEnd)
    {
        if (Node.IsActive) StartRoutine(Play());
        else onEnd?.Invoke();

        IEnumerator<Wait> Play()
        {
            using var dimmer = TopDimmer.I.Hold(dimmerID);
            IsChangingEpisode = true;
            try
            {
                yield return Wait.For(steps);
            }
            finally
            {
                IsChangingEpisode = false;
                if (!IsDestroyed) onEnd?.Invoke();
            }
        }
    }

    /// <summary>Coins and energy for the things that are left on the island.
    /// The record has this sum already, but the counters add each part only when its animation arrives.</summary>
    readonly Dictionary<CurrencyType, Delivery> _leftOnIsland = [];

    /// <summary>True while the things in the bag and beside the board are still shown, although the record has none of them any more.</summary>
    public bool HasThingsLeft { get; private set; }

    /// <summary>Shows the coins and rewards for all things that are left, moves the spawners onto the ship, lets the ship leave,
    /// and closes the clouds over the island.</summary>
    IEnumerator<Wait> ProcessPlayClearEpisode(MergeData mergeInfo)
    {
        MergePlay.MoveNewEpisodeButtonOut?.Invoke();
        yield return Wait.For(ProcessTidy(mergeInfo));
        yield return Wait.Seconds(Pause);

        yield return Wait.For(WaitFor(MergePlay.ShowUIClearEpisode, mergeInfo));
        MergePlay.MoveUIOut?.Invoke();
        Board.PlayShipAnim_Disappear();
        yield return Wait.Seconds(ShipAhead);
        MergePlay.MoveChangeEpisodeCloudIn?.Invoke();
        yield return Wait.Seconds(CloudSeconds);
    }

    IEnumerator<Wait> ProcessTidy(MergeData mergeInfo)
    {
        try
        {
            HasThingsLeft = true;
            var rewards = EpisodeRules.GetClearingRewards(mergeInfo).Select(static reward => Global.Player!.ToGet(reward)).ToList();
            ExpectAll(rewards);
            if (rewards.Sum(static reward => reward.gold) is > 0 and var coins)
                ToastManager.I?.Show(StringDataManager.I.GetString("merge_board.leftovers_paid", coins));
            foreach (var cell in Board.Cells) if (cell.MergeCoverElement is { } cover) MergePlay.DestroyMergeCoverElement(cover.Coord);
            foreach (var cell in Board.Cells) cell.MergeBaseElement?.MergeElementView?.Uncover();
            yield return Wait.Seconds(Pause);
            yield return Wait.For(ProcessObtainAll());
            yield return Wait.For(ProcessUnpack(mergeInfo));
            yield return Wait.For(ProcessObtainAll());
        }
        finally
        {
            HasThingsLeft = false;
            foreach (var rest in _leftOnIsland.Values) rest.Dispose();
            _leftOnIsland.Clear();
        }
    }

    void ExpectAll(List<GameRewardData> rewards)
    {
        foreach (var (currency, count) in new[] { (CurrencyType.Coin, rewards.Sum(static reward => reward.gold)),
            (CurrencyType.Energy, rewards.Sum(static reward => reward.energy)) })
            if (TopBar.I?.UITopBar?.GetItem(currency) is { } item) _leftOnIsland[currency] = item.Expect(count);
    }

    /// <summary>Removes the things that are left on the board, one after the other, and flies their coins and rewards to the counters.
    /// Waits until all have arrived.</summary>
    IEnumerator<Wait> ProcessObtainAll()
    {
        foreach (var cell in Board.Cells.ToArray())
        {
            if (cell.MergeBaseElement is not { } element || MergeIDs.IsLandmarkOrSite(element.ID)) continue;
            PlayObtainElement(element);
            yield return Wait.Seconds(ThingStep);
        }
        while (_playingCount > 0) yield return Wait.NextFrame;
    }

    /// <summary>Moves the things from the bag and from beside the board onto free cells, so that the player sees the coins and rewards for them. The
    /// player also gets those for things that find no free cell.</summary>
    IEnumerator<Wait> ProcessUnpack(MergeData mergeInfo)
    {
        var waiting = mergeInfo.mergeElementRewardInventoryData.mergeElementRewardDataList.Select(reward => (reward.ID, MergePlay.RewardButton));
        var stored = mergeInfo.mergeElementInventoryData.mergeElementDataUIDList
            .Select(UID => (mergeInfo.GetMergeBaseElementData(UID)?.ID ?? 0, MergePlay.InventoryButton));
        var free = Board.Cells.FindAll(static cell => cell.MergeBaseElement is null).Shuffle();
        foreach (var ((id, button), cell) in waiting.Concat(stored).Where(static thing => thing.Item1 != 0).Zip(free))
        {
            if (button is null || MergePlay.CreateMergeBaseElementToTargetPos(mergeInfo, new() { ID = id, coord = cell.Coord },
                MergePlay.FromScreens(button.WorldPosition)) is not { } element) continue;
            MergePlay.SetMergeBaseElementToBoard(cell.Coord, element);
            element.ChangeSortingLayer(SortingLayers.BEAction);
            After(element.PlayTweenFlying(cell.Node.WorldPosition, UnpackSeconds));
            yield return Wait.Seconds(ThingStep);
        }
        HasThingsLeft = false;
        MergePlay.ShowInventoryCount?.Invoke();
        while (_playingCount > 0) yield return Wait.NextFrame;
    }

    /// <summary>Opens the clouds over the new island, lets the ship arrive, and brings the spawners ashore.</summary>
    IEnumerator<Wait> ProcessPlayStartNextEpisode(MergeData mergeInfo)
    {
        MergePlay.UpdateSpawnerInfo?.Invoke();
        MergePlay.HideSpawners?.Invoke();
        Board.PlayShipAnim_Appear();
        yield return Wait.Seconds(Pause);
        MergePlay.MoveChangeEpisodeCloudOut?.Invoke();
        MergePlay.MoveUIIn?.Invoke();
        while (Board.IsPlayingShipAnimation()) yield return Wait.NextFrame;
        Board.PlayShipAnim_Idle();
        yield return Wait.For(WaitFor(MergePlay.ShowUIStartNextEpisode, mergeInfo));
    }

    /// <summary>Waits until `show` calls its callback. Ends at once if no screen has set `show`.</summary>
    static IEnumerator<Wait> WaitFor(Action<MergeData, Action>? show, MergeData mergeInfo)
    {
        var isEnded = show is null;
        show?.Invoke(mergeInfo, () => isEnded = true);
        while (!isEnded) yield return Wait.NextFrame;
    }
}
