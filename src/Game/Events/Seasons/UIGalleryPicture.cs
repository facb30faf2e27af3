namespace Fernwick;

/// <summary>A picture or a decoration in its frame. Missing parts are pale.</summary>
public sealed class UIGalleryPicture : Component
{
    Image _picture = null!, _stage = null!, _plan = null!, _next = null!, _made = null!;
    readonly List<Node> _missing = [];
    Node _mark = null!, _goldenFrame = null!;

    /// <summary>`part`: number of the part that is offered, or 0. It has an edge in a picture, and blinks in a decoration.</summary>
    public void Show(ASeasonEvent season, int part = 0, bool inGold = false)
    {
        _goldenFrame.Active = inGold || season.HasGoldenFrame;
        var decoration = season as SeasonDecoration;
        (_stage.Node.Active, _next.Node.Active) = (decoration is not null, decoration is not null && part > 0);
        _mark.Active = decoration is null && part > 0;
        if (decoration is not null) ShowDecoration(decoration, part);
        else
        {
            _picture.Picture = season.EventData.GetPicture("picture");
            _made.Node.Active = false;
            CoverMissing([.. Enumerable.Range(1, _missing.Count).Select(order => order == part || season.IsCollectedPart(order))]);
            if (part > 0) _mark.Rect!.AnchoredPosition = _missing[part - 1].Rect!.AnchoredPosition;
        }
    }

    /// <summary>Shows the finished parts in front of the whole decoration.</summary>
    void ShowDecoration(SeasonDecoration season, int part)
    {
        var made = season.CollectedCount;
        (_stage.Picture, _plan.Picture, _made.Picture) = (season.EventData.Stage, season.EventData.Icon, season.PictureAfter(made));
        (_next.Picture, _made.Node.Active) = (season.PictureAfter(part), made > 0);
        // Small things are sold whole, so they are shown as they will be at the fair.
        var isWhole = season.IsCollected || season.EventData.IsSmall && part == 0;
        CoverMissing([isWhole, isWhole, isWhole]);
    }

    /// <summary>Covers missing parts that are side by side with one pane. Several would leave thin lines between them.</summary>
    void CoverMissing(ReadOnlySpan<bool> isThere)
    {
        for (var i = 0; i < _missing.Count; i++)
        {
            _missing[i].Active = !isThere[i] && (i == 0 || isThere[i - 1]);
            var end = isThere[i..].IndexOf(true);
            var size = _missing[i].Rect!.SizeDelta;
            _missing[i].Rect!.SizeDelta = size with { Y = size.X / _missing.Count * (end < 0 ? _missing.Count - i : end) };
        }
    }
}
