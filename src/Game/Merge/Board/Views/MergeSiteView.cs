namespace Fernwick;

/// <summary>Draws a building site, with a sign for each thing that the site wants.</summary>
public sealed class MergeSiteView : MergeElementView
{
    /// <summary>The signs in the order in which they are filled: from the back, and from the left.</summary>
    readonly MergeLandmarkIcon[] _landmarkIcons = [];

    /// <summary>Picture of the finished building, shown until the first delivery.</summary>
    readonly Sprite _plan = null!;

    /// <summary>Lower part of the building, which rises with the share of its wishes that the player can fulfil.</summary>
    readonly Sprite _walls = null!;

    /// <summary>Shares of the picture's height: `Ground` for the ground, `Height` for the building above the ground.</summary>
    const float Ground = 0.2f, Height = 0.7f;

    /// <summary>The first reward that the building will bring, shown over the plan.</summary>
    readonly Sprite _prize = null!;
    const float PrizeWidth = 68;
    MergeLandmarkIcon? _pointedSign;

    protected override void OnSetInfo()
    {
        var wishes = MergeRules.GetWishes(MergePlay.MergeInfo, ID);
        if (wishes.Length == 0)
        {
            Log.Error("Merge", $"episode merge goal data is null. ID:{ID}");
            return;
        }
        var offsets = TableData.GetCoordOffsetList();
        foreach (var icon in _landmarkIcons)
        {
            var id = wishes.ElementAtOrDefault(offsets.IndexOf(icon.Offset));
            icon.SetInfo(id, MergePlay.GetMergeBaseElementViewImagePath(EpisodeID, id));
        }
        var goalID = Global.MergeHost.MergeChains.GetGoalElementID(ID);
        _plan.SetSprite(MergePlay.GetMergeBaseElementViewImagePath(EpisodeID, goalID));
        _walls.Picture = _plan.Picture;
        ShowPrize();
        UpdateConsumeViews(MergePlay.MergeInfo);
        ShowShares(MergeWish.FindAll(MergePlay.MergeInfo));
    }

    void ShowPrize()
    {
        if (MergePlay.FindPrizes(ID) is not [var prize, ..]) return;
        _prize.Picture = prize.Icon;
        _prize.PixelsPerUnit = prize.Icon.Size.X / PrizeWidth;
    }

    /// <summary>Shows signs for the wishes that are left in the record. Everything else has been delivered.</summary>
    void UpdateConsumeViews(MergeData mergeData)
    {
        var remaining = mergeData.GetMergeBaseElementData(UID)?.GetSpecialProperty<MEP_ConsumeElementID>()?.consumeElementIDList ?? [];
        for (var i = _landmarkIcons.Length - 1; i >= 0; i--) _landmarkIcons[i].ShowDelivered(!remaining.Remove(_landmarkIcons[i].ID));
        ShowStage();
    }

    /// <summary>Shows how much of the wishes the player can fulfil: the walls rise, and the rims of the signs fill. If several signs ask for the same
    /// thing, they fill one after the other.</summary>
    public void ShowShares(List<MergeWish> wishes)
    {
        var own = wishes.FindAll(wish => wish.SiteUID == UID);
        var (ready, all) = MergeWish.CountFor(MergePlay.MergeInfo, ID, own);
        _walls.Material!.Set("_FillAmount", Ground + Height * ready / all);
        // Hide the signs of a site that should wait for another one, unless the site has already got a thing, or a wanted thing is ready.
        var isLater = MergeRules.WaitsForTheFirst(MergePlay.MergeInfo, ID) && own.Count == MergeRules.GetWishes(MergePlay.MergeInfo, ID).Length
            && !own.Exists(static wish => wish.IsMade);
        foreach (var icon in _landmarkIcons) icon.ShowSign(!isLater);
        _prize.Node.Active = !isLater;
        foreach (var icon in _landmarkIcons)
            if (!icon.IsTaken && own.Find(wish => wish.ElementID == icon.ID) is { } wish)
            {
                own.Remove(wish);
                icon.ShowShare(wish);
            }
    }

    /// <summary>Shows the plan until the first delivery, then the half-finished building.</summary>
    void ShowStage()
    {
        var path = MergePlay.GetMergeBaseElementViewImagePath(EpisodeID, ID);
        Icon.SetSprite(path.EndsWith("_site") ? $"{path[..^4]}half" : path);
        Icon.Node.Active = Array.Exists(_landmarkIcons, static icon => icon.IsDelivered);
        _plan.Node.Active = !Icon.Node.Active;
    }

    public override Vector2 FindPlaceFor(int consumedElementID)
    {
        if (Array.Find(_landmarkIcons, icon => !icon.IsTaken && icon.ID == consumedElementID) is not { } icon)
            return base.FindPlaceFor(consumedElementID);
        icon.IsTaken = true;
        return icon.Node.WorldPosition;
    }

    public override void ShowDelivery(Action? consumeCallback)
    {
        if (Array.Find(_landmarkIcons, static icon => icon is { IsTaken: true, IsDelivered: false }) is { } icon)
        {
            icon.ShowDelivered(true);
            icon.PlayArrival();
            MergePlay.ShowBurst(icon.Node);
            World.Sounds.Play("sfx_mergeMode_element_landmarkReady");
            if (_plan.Node.Active) Template.Get("Merge/Misc/Effect/SiteBegins").Instantiate(World, Icon.Node);
            ShowStage();
            Hop();
        }
        consumeCallback?.Invoke();
    }

    void Hop()
    {
        World.Tweens.Kill(Icon.Node);
        Icon.Node.Sequence().Append(Icon.Node.ScaleTo(new Vector2(1.08f, 0.92f), 0.07f)).Append(Icon.Node.ScaleTo(new Vector2(0.96f, 1.1f), 0.1f))
            .Append(Icon.Node.ScaleTo(1, 0.12f));
    }

    // ---- hints at a sign

    public override void PointAtSign(int elementID)
    {
        StopPointing();
        _pointedSign = Array.Find(_landmarkIcons, icon => !icon.IsTaken && icon.ID == elementID);
        _pointedSign?.PlayActiveAnim();
    }

    public override bool IsPointing() => _pointedSign is { IsTaken: false };

    public override void StopPointing()
    {
        _pointedSign?.PlayIdleAnim();
        _pointedSign = null;
    }
}
