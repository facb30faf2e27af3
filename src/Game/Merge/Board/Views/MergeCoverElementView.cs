namespace Fernwick;

/// <summary>Draws a cover, and on it the picture of the element below.</summary>
public sealed class MergeCoverElementView : AMergeElementView
{
    /// <summary>`Drift`: distance that a cloud drifts to each side. `DriftSeconds`: seconds for one way.</summary>
    const float Drift = 5, DriftSeconds = 2.4f;

    /// <summary>In seconds. `FlashPause`: shortest pause between two flashes of a cloud.
    /// `FlashStep`: least difference between the pauses of two clouds.</summary>
    const float FlashPause = 9, FlashStep = 0.8f;

    readonly Node _pivot = null!;
    readonly Group _group = null!;
    readonly Sprite _spriteElement = null!;
    readonly Node _recommend = null!;

    /// <summary>Lets thick clouds light up from within. There is no bolt, because that would look like energy to collect.</summary>
    readonly Sprite _lightning = null!;

    /// <summary>Picture of the thicker cover that was here before.</summary>
    readonly Sprite? _before = null;
    readonly bool _isCloud = true;

    /// <summary>`_openingSound`: sound of the cover when it opens. `_opening`: effect of the opening, which stays on the cell.</summary>
    readonly string _openingSound = "";
    readonly Template? _opening = null;

    public new void SetInfo(int id, uint uid, int episodeID) => base.SetInfo(id, uid, episodeID);

    /// <summary>Shows the picture of the element below; for a building site, the finished building. Thick fog on the first island hides everything
    /// except buildings, so that newcomers have less to look at.</summary>
    public void InitSpriteRenderer(MergeData mergeInfo)
    {
        if (mergeInfo.GetMergeBaseElementData(Coord) is not { } element) return;
        if (EpisodeID == 1 && _isCloud && !MergeIDs.IsSite(element.ID) && !MergeRules.IsInReach(mergeInfo, element)) return;
        var id = MergeIDs.IsSite(element.ID)
            ? Global.MergeHost.MergeChains.GetGoalElementID(element.ID) : element.ID;
        _spriteElement.SetSprite(MergePlay.GetMergeBaseElementViewImagePath(EpisodeID, id));
    }

    public void ShowRecommend(bool isShown) => _recommend.Active = isShown;

    // ---- animations

    /// <summary>Lets clouds drift, each at its own pace.</summary>
    public void PlayAnim()
    {
        World.Tweens.Kill(_pivot);
        if (!_isCloud) return;
        var pace = 1 + (Coord.x * 5 + Coord.y * 3) % 7 / 10f;
        _pivot.Position = new(-Drift, 0);
        _pivot.MoveTo(new(Drift, 0), DriftSeconds * pace).Ease(Ease.InOutSine).Loops(-1, yoyo: true);
        if (_lightning.Node.Active) PlayLightning();
    }

    void PlayLightning()
    {
        var node = _lightning.Node;
        World.Tweens.Kill(node);
        _lightning.Alpha = 0;
        node.Sequence().AppendWait(FlashPause + (Coord.x * 7 + Coord.y * 11) % 29 * FlashStep)
            .Append(_lightning.FadeTo(1, 0.05f)).Append(_lightning.FadeTo(0.25f, 0.09f)).Append(_lightning.FadeTo(0.9f, 0.05f))
            .Append(_lightning.FadeTo(0, 0.5f)).Loops(-1);
    }

    public Tween PlayRemove()
    {
        World.Sounds.Play(_openingSound);
        _opening?.Instantiate(World, Node.Parent!.Parent!);
        var scale = _pivot.ScaleTo(1.2f, 0.3f).Ease(Ease.OutQuad);
        return _pivot.Sequence().Append(scale).Join(_group.FadeTo(0, 0.3f));
    }

    public Tween PlayThinning()
    {
        if (_before is null) return default;
        _before.Node.Active = true;
        _before.Alpha = 1;
        return _before.FadeTo(0, 0.35f).OnComplete(() => _before.Node.Active = false);
    }

    public Tween PlayTweenStuck() => Node.Shake(new(10, 0), 0.26f);
}
