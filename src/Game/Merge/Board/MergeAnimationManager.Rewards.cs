namespace Fernwick;

/// Coins, energy, pieces of the puzzle and stars fly from the board to where they are counted.
public sealed partial class MergeAnimationManager
{
    const float FlightSeconds = 0.5f;

    /// Where the screens show what the board shows there.
    public static Vector2 ToScreens(Vector2 boardPosition) =>
        UIManager.I.Canvas.Camera!.ToWorld(MergeManager.I.CameraManager.Camera_Merge.ToScreen(boardPosition));

    /// A thing turns into what it is worth. The player has that already.
    public void PlayObtainElement(MergeBaseElement element, Action? callback)
    {
        MergePlay.RemoveMergeBaseElementFromBoard(element);
        World.Sounds.Play("sfx_mergeMode_reward_get");
        var (start, row) = (ToScreens(element.Node.WorldPosition), element.TableData);
        var reward = DataManager.I.GetRewardData(row?.rewardID ?? 0);
        var isPiece = element.ID == MergePlay.Constants.mergePuzzleElementID;
        After(element.PlayTweenRemove(), element.Destroy);
        if (isPiece && MergePlay.AlbumButton is { } album)
        {
            Fly("merge/puzzle_piece", start, album, 0, () =>
            {
                MergePlay.OnPuzzlePieceArrived?.Invoke();
                callback?.Invoke();
            });
        }
        else if (row?.clearExchangeCoinCost > 0) FlyGain(CurrencyType.Coin, row.clearExchangeCoinCost, start, callback);
        else if (reward?.energy > 0) FlyGain(CurrencyType.Energy, reward.energy, start, callback);
        else FlyGain(CurrencyType.Coin, reward?.gold ?? 0, start, callback);
    }

    void FlyGain(CurrencyType currency, int count, Vector2 start, Action? callback)
    {
        if (count > 0 && TopBar.I?.UITopBar?.GetItem(currency) is { } item) After(item.Expect(count).Fly(start), () => callback?.Invoke());
        else callback?.Invoke();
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

    /// A building stands: its star goes to the spawner that it was made with.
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
