namespace Fernwick;

/// <summary>Finds the place of a popup beside something on the screen.</summary>
public sealed partial class PopupManager
{
    /// <summary>Puts the popup beside the pivot, on the side towards the middle of the screen if the mask allows it, and never beyond the edges.
    /// Without a pivot it is in the middle. Returns the side.</summary>
    public DirectionFlag SetPosAgainstPivot(APopup popup, Node? pivot, DirectionFlag directionMask)
    {
        var node = popup.Node;
        node.Position = Vector2.Zero;
        if (pivot is null) return DirectionFlag.None;

        foreach (var group in node.FindAll<LayoutGroup>(false)) group.Rebuild();
        var content = BoundsOf(node);
        var target = (pivot.Rect?.WorldBox ?? new Box(pivot.WorldPosition.X, pivot.WorldPosition.Y, 0, 0)).Transform(ToLayer);
        var direction = ChooseDirection(target.Center, directionMask);
        var kept = popup is ATip { IsGlance: false } ? FindWhatStaysInSight(pivot) : [];
        // If something important would be covered, also tries above and below.
        if (CoveredAt(direction) > 0) direction = new[] { direction, DirectionFlag.Top, DirectionFlag.Bottom }.MinBy(CoveredAt);
        node.Position = PlaceAt(direction);
        return direction;

        Vector2 PlaceAt(DirectionFlag side)
        {
            var place = side == DirectionFlag.None ? target.Center : PlaceBeside(popup, content, target, side) - content.Center;
            return place + Correct(popup, content with { X = content.X + place.X, Y = content.Y + place.Y });
        }

        float CoveredAt(DirectionFlag side)
        {
            var place = PlaceAt(side);
            var box = content with { X = content.X + place.X, Y = content.Y + place.Y };
            return kept.Sum(other => other.Cut(box) is { } cut ? cut.Width * cut.Height : 0);
        }
    }

    /// <summary>Returns what a bubble must not cover on the pivot's screen if there is another place:
    /// titles, clocks, missions, the primary button, the menu and the way out.</summary>
    List<Box> FindWhatStaysInSight(Node pivot)
    {
        if (Screens.Of(pivot) is not { } screen) return [];
        var ribbon = Picture.Get("ui/ribbon");
        return [.. screen.Node.FindAll<UICountdown>(false).Select(static clock => clock.Node)
            .Concat(screen.Node.FindAll<UIMissionInfo>(false).Select(static mission => mission.Node))
            .Concat(screen.Node.FindAll<UIButton>(false).Where(static button => button.IsPrimary).Select(static on => on.Node))
            .Concat(screen.Node.FindAll<UIPanelMenu>(false).Select(static menu => menu.Node))
            .Concat(screen.Node.FindAll<UIBtnCloseComponent>(false).Select(static way => way.Node))
            .Concat(screen.Node.FindAll<Image>(false).Where(image => image.Picture == ribbon).Select(static title => title.Node))
            .Where(node => node.Rect is not null && node != pivot && !node.IsBelow(pivot) && !pivot.IsBelow(node))
            .Select(node => node.Rect!.WorldBox.Transform(ToLayer))];
    }

    Matrix3x2 ToLayer => Matrix3x2.Invert(Node.WorldMatrix, out var inverse) ? inverse : Matrix3x2.Identity;

    /// <summary>Returns the bounds of everything that is drawn, in units of this layer.</summary>
    Box BoundsOf(Node node) => node.GetWorldBounds() is var bounds && bounds != default ? bounds.Transform(ToLayer) : default;

    /// <summary>Returns the direction that leads most directly to the middle of the screen.</summary>
    static DirectionFlag ChooseDirection(Vector2 from, DirectionFlag mask)
    {
        var inwards = MathF.Atan2(from.Y / UIManager.I.ScreenHeight, from.X / UIManager.I.ScreenWidth) * (180 / MathF.PI) + 180;
        var directions = UIManagerCommon.DirectionMaskToDirectionList(mask);
        return directions.Count == 0
            ? DirectionFlag.None
            : directions.MinBy(direction => Math.Abs(MathF.IEEERemainder(UIManagerCommon.DirectionTypeToAngle(direction) - inwards, 360)));
    }

    /// <summary>Returns the position for the middle of the content.</summary>
    static Vector2 PlaceBeside(APopup popup, Box content, Box target, DirectionFlag direction)
    {
        const DirectionFlag Left = DirectionFlag.Left | DirectionFlag.LeftBottom | DirectionFlag.LeftTop;
        const DirectionFlag Right = DirectionFlag.Right | DirectionFlag.RightBottom | DirectionFlag.RightTop;
        const DirectionFlag Bottom = DirectionFlag.Bottom | DirectionFlag.LeftBottom | DirectionFlag.RightBottom;
        const DirectionFlag Top = DirectionFlag.Top | DirectionFlag.LeftTop | DirectionFlag.RightTop;
        var place = target.Center;
        if ((direction & Left) != 0) place.X = target.X - popup.LeftMargin - content.Width / 2;
        if ((direction & Right) != 0) place.X = target.Right + popup.RightMargin + content.Width / 2;
        if ((direction & Bottom) != 0) place.Y = target.Y - popup.BottomMargin - content.Height / 2;
        if ((direction & Top) != 0) place.Y = target.Top + popup.TopMargin + content.Height / 2;
        return place;
    }

    /// <summary>Returns how far the content must move to lie on the screen as a whole.</summary>
    static Vector2 Correct(APopup popup, Box content)
    {
        var edge = new Vector2(UIManager.I.ScreenWidth, UIManager.I.ScreenHeight) / 2;
        return Vector2.Max(new Vector2(popup.LeftMargin, popup.BottomMargin) - edge - content.Min, Vector2.Zero)
            + Vector2.Min(edge - new Vector2(popup.RightMargin, popup.TopMargin) - content.Max, Vector2.Zero);
    }
}
