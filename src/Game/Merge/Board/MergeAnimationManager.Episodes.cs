namespace Fernwick;

/// One episode is cleared away, and the next one begins. Nothing can be touched meanwhile.
public sealed partial class MergeAnimationManager
{
    const float Pause = 0.3f, ThingStep = 0.06f, ShipAhead = 0.9f, CloudSeconds = 0.9f;

    /// The record is on the next island already.
    public bool IsChangingEpisode { get; private set; }

    public void PlayClearEpisode(MergeData mergeInfo, Action? onEnd) =>
        PlayAlone(ProcessPlayClearEpisode(mergeInfo), "MergeAnimationManager.ProcessPlayClearEpisode", onEnd);
    public void PlayStartNextEpisode(MergeData mergeInfo, Action? onEnd) =>
        PlayAlone(ProcessPlayStartNextEpisode(mergeInfo), "MergeAnimationManager.ProcessPlayStartNextEpisode", onEnd);

    /// Whatever breaks it off, the player can go on.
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

    /// What is left turns into coins, the spawners go aboard, the ship leaves, and clouds close over the island.
    IEnumerator<Wait> ProcessPlayClearEpisode(MergeData mergeInfo)
    {
        // All of it is paid already, and counts when it arrives.
        var sum = mergeInfo.mergeBaseElementDataList.Sum(static element => CoinsFor(element.ID));
        using var coins = TopBar.I?.UITopBar?.GetItem(CurrencyType.Coin)?.Expect(sum);
        MergePlay.MoveNewEpisodeButtonOut?.Invoke();
        foreach (var cell in Board.Cells.ToArray()) if (cell.MergeCoverElement is { } cover) MergePlay.DestroyMergeCoverElement(cover.Coord);
        yield return Wait.Seconds(Pause);
        foreach (var cell in Board.Cells.ToArray())
        {
            if (cell.MergeBaseElement is not { } element || MergeIDs.IsLandmarkOrSite(element.ID)) continue;
            coins?.Arrive(CoinsFor(element.ID));
            PlayObtainElement(element, null);
            yield return Wait.Seconds(ThingStep);
        }
        if (coins is not null && MergePlay.InventoryButton is { } bag) After(coins.Fly(bag.WorldPosition));
        while (_playingCount > 0) yield return Wait.NextFrame;
        yield return Wait.Seconds(Pause);

        yield return Wait.For(WaitFor(MergePlay.ShowUIClearEpisode, mergeInfo));
        MergePlay.MoveUIOut?.Invoke();
        Board.PlayShipAnim_Disappear();
        yield return Wait.Seconds(ShipAhead);
        MergePlay.MoveChangeEpisodeCloudIn?.Invoke();
        yield return Wait.Seconds(CloudSeconds);
    }

    static int CoinsFor(int elementID) => DataManager.I.GetMergeElementData(elementID)?.clearExchangeCoinCost ?? 0;

    /// The other way round.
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

    /// Without a screen there is nothing to wait for.
    static IEnumerator<Wait> WaitFor(Action<MergeData, Action>? show, MergeData mergeInfo)
    {
        var isEnded = show is null;
        show?.Invoke(mergeInfo, () => isEnded = true);
        while (!isEnded) yield return Wait.NextFrame;
    }
}
