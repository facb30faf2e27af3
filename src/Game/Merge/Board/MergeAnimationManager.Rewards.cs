namespace Fernwick;

/// <summary>Moves coins, energy, puzzle pieces and stars from the board to the counters and buttons of the page.</summary>
public sealed partial class MergeAnimationManager
{
    const float FlightSeconds = 0.5f;

    /// <summary>Converts a point of the board to the same point of the screens.</summary>
    public static Vector2 ToScreens(Vector2 boardPosition) =>
        UIManager.I.Canvas.Camera!.ToWorld(MergeManager.I.CameraManager.Camera_Merge.ToScreen(boardPosition));

    /// <summary>Removes a thing, and flies its coins, reward or puzzle piece to a counter. The record already has these.
    /// `onPieceArrived`: called only for a puzzle piece.</summary>
    public void PlayObtainElement(MergeBaseElement element, Action? onPieceArrived = null)
    {
        MergePlay.RemoveMergeBaseElementFromBoard(element);
        World.Sounds.Play("sfx_mergeMode_reward_get");
        var (start, row) = (ToScreens(element.Node.WorldPosition), element.TableData);
        After(element.PlayTweenRemove(), element.Destroy);
        if (MergeRules.IsPuzzlePiece(element.ID)) FlyPiece(start, onPieceArrived);
        else if (EpisodeRules.GetClearingCoins(element.MergeElementView?.EpisodeID ?? 0, element.ID) is > 0 and var coins)
            FlyGain(CurrencyType.Coin, coins, start);
        else if (DataManager.I.GetRewardData(row?.rewardID ?? 0) is { } reward) FlyReward(reward, start);
    }

    public void FlyPiece(Vector2 start, Action? arrived)
    {
        if (MergePlay.AlbumButton is not { } album) arrived?.Invoke();
        else Fly("merge/puzzle_piece", start, album, 0, () =>
        {
            MergePlay.OnPuzzlePieceArrived?.Invoke();
            arrived?.Invoke();
        });
    }

    /// <summary>Moves coins and energy to their counters, and every other reward to the button for rewards.</summary>
    public void FlyReward(GameRewardData reward, Vector2 start)
    {
        reward = Global.Player!.ToGet(reward);
        FlyGain(CurrencyType.Coin, reward.gold, start);
        FlyGain(CurrencyType.Energy, reward.energy, start);
        if (TopBar.I?.RewardTarget is not { IsActive: true } home) return;
        foreach (var item in RewardItems.GetRewardIconResultList(reward))
            if (item.Currency is not (CurrencyType.Coin or CurrencyType.Energy)) After(UIFlyingIcon.Fly(item.Icon, start, home));
    }

    void FlyGain(CurrencyType currency, int count, Vector2 start)
    {
        if (count <= 0 || TopBar.I?.UITopBar?.GetItem(currency) is not { } item) return;
        if (currency == CurrencyType.Coin) UIRisingNumber.ShowCoins(count, start);
        _leftOnIsland.GetValueOrDefault(currency)?.Arrive(count);
        After(item.Expect(count).Fly(start));
    }

    void Fly(string picture, Vector2 start, Node target, float delay, Action arrived)
    {
        var icon = Template.Get("UI/Screens/Merge/FlyingThing").Instantiate(World, UIManager.I.EffectParent);
        icon.Require<Image>().Picture = Picture.Get(picture);
        icon.WorldPosition = start;
        After(icon.MoveWorldTo(target.WorldPosition, FlightSeconds).Ease(Ease.InQuad).Delay(delay), () =>
        {
            icon.Destroy();
            arrived();
        });
    }

    /// <summary>Flies the star of a finished building to its spawner.</summary>
    public void MoveObtainedLandmarkEffect(MergeData mergeInfo, uint elementUID, Action? onEnd)
    {
        var tables = Global.MergeHost.MergeChains;
        if (mergeInfo.GetMergeBaseElementData(elementUID) is not { } goal || Board.GetCell(goal.coord) is not { } cell)
        {
            onEnd?.Invoke();
            return;
        }
        var slot = mergeInfo.GetMergeSpawnerIndex(tables.GetSpawnerGroupIDForGoal(mergeInfo.currentEpisodeID, goal.ID));
        if (MergePlay.GetLandmarkStar?.Invoke(slot, goal.ID) is not { } place)
        {
            onEnd?.Invoke();
            return;
        }
        World.Sounds.Play("sfx_neverEndingParade_rewardActivate");
        Fly("ui/star", ToScreens(cell.Node.WorldPosition + new Vector2(0, 160)), place, 0.4f, () =>
        {
            MergePlay.OnLandmarkStarArrived?.Invoke(slot, goal.ID);
            onEnd?.Invoke();
        });
    }
}
