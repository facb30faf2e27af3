namespace Fernwick;

/// <summary>Finds room for the host's text box. The box should cover neither the hand, nor anything that is highlighted,
/// nor anything that the player may touch.</summary>
sealed class FreeRoom
{
    /// <summary>In units of the screen. `Step`: distance between two positions that are tried. `Margin`: free space around the box.</summary>
    const float Step = 10, Margin = 8;
    const int WeightOfHand = 4;

    readonly World _world = World.Current;
    readonly List<Box> _taken = [];

    internal FreeRoom()
    {
        // Count the hand several times: the text is about the thing at which the hand points.
        if (_world.FindTag(TutorialTags.Finger)?.Get<FingerController>() is { } finger)
            _taken.AddRange(Enumerable.Repeat(finger.Reach, WeightOfHand));
        _taken.AddRange(_world.Root.FindAll<Hole>(false).Select(static hole => BoxOf(hole.Node)));
        var isBlocked = _world.Root.FindAll<Curtain>(false).Exists(static curtain => curtain.TakesPointer);
        if (!isBlocked) AddTouchable();
    }

    static Box BoxOf(Node node) => node.Rect!.WorldBox;

    /// <summary>Adds the parts of the screen that the player can touch.
    /// For a popup, also adds its panel and its title, because the text is about them.</summary>
    void AddTouchable()
    {
        var (page, popup) = (PageManager.I.GetCurrPageData()!, (Screens.Top as PopupData)?.Popup);
        var screen = popup?.Node ?? page.Page!.Node;
        _taken.AddRange(screen.FindAll<UIButton>(false).Select(static button => BoxOf(button.Node)));
        if (popup is not null)
        {
            // Add the panel, too. If there is no room beside it, its buttons count twice: as buttons, and as parts of the panel.
            foreach (var name in (ReadOnlySpan<string>)["panel", "ribbon"]) if (popup.Node.Find(name) is { } part) _taken.Add(BoxOf(part));
            return;
        }
        if (TopBar.I?.UITopBar is { } counters)
            _taken.AddRange(counters.Node.FindAll<AUILobbyItem>(false).Select(static counter => BoxOf(counter.Node)));
        if (page.PageID == PageID.InGame) AddLevel(_world.Get<InGameManager>());
        else if (Global.MergePlay.IsMergeMode?.Invoke() is true) AddIsland(MergeManager.I.Board);
    }

    /// <summary>Adds everything that lies on the island, even in fog, and the box about the touched element.</summary>
    void AddIsland(MergeBoard island)
    {
        _taken.AddRange(island.Cells.Where(static cell => cell.MergeBaseElement is { } thing && thing.Coord == cell.Coord)
            .Select(AShowHighlightMergeBoardCell.BoxOf));
        if (_world.Root.Find<UIMergeElementInfo>(false) is { } box) _taken.Add(BoxOf(box.Node));
    }

    /// <summary>Adds the cells that aren't empty, the exits below the board, the level's number, its goals and its moves.</summary>
    void AddLevel(InGameManager level)
    {
        var (half, camera, board) = (new Vector2(0.5f), level.CameraManager.Camera_Board, level.Board);
        var cells = board.CellsInView.Where(static cell => cell.BaseElement is not null || cell.CoverElement is not null);
        foreach (var place in cells.Select(cell => board.GetWorldPos(cell.Coord)).Concat(board.Sinkholes))
            _taken.Add(Box.FromCorners(camera.ToScreen(place - half), camera.ToScreen(place + half)));
        foreach (var tag in (ReadOnlySpan<string>)["Goals", "Moves", "LevelInfo"]) if (_world.FindTag(tag) is { } panel) _taken.Add(BoxOf(panel));
    }

    /// <summary>Moves the text box up or down to the nearest place where it covers least. Returns the area that is still covered there.</summary>
    internal float Place(UITextBox box)
    {
        box.Height = 0;
        var (parts, scale) = (box.Parts, UIManager.I.Canvas.Node.Scale.X);
        var (best, least) = (0f, float.MaxValue);
        foreach (var height in box.HeightsToTry(Step))
        {
            var moved = parts.ConvertAll(part => part with { Y = part.Y + height * scale });
            if (height != 0 && moved.Exists(part => part.Y < -1 || part.Top > _world.Screen.Size.Y)) continue;
            var covered = moved.Sum(part => _taken.Sum(taken => AreaOf(part.Expand(Margin * scale).Cut(taken))));
            if (covered < least) (best, least) = (height, covered);
            if (least == 0) break;
        }
        box.Height = best;
        return least;
    }

    static float AreaOf(Box? box) => box is { } part ? part.Width * part.Height : 0;
}
