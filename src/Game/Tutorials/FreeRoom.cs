namespace Fernwick;

/// What the host's words must leave free: the hand, all that is lit, and whatever the player may want to touch next.
sealed class FreeRoom
{
    /// In units of the screen.
    const float Step = 10, Margin = 8;
    const int WeightOfHand = 4;

    readonly World _world = World.Current;
    readonly List<Box> _taken = [];

    internal FreeRoom()
    {
        // The hand is what the words are about, so it counts as much as several things.
        if (_world.FindTag(TutorialTags.FINGER)?.Get<FingerController>() is { } finger)
            _taken.AddRange(Enumerable.Repeat(finger.Reach, WeightOfHand));
        _taken.AddRange(_world.Root.FindAll<Hole>(false).Select(static hole => BoxOf(hole.Node)));
        var holdsHands = _world.Root.FindAll<Curtain>(false).Exists(static curtain => curtain.TakesPointer);
        if (!holdsHands) AddTouchable();
    }

    static Box BoxOf(Node node) => node.Rect!.WorldBox;

    /// With the sheet of a popup, and its title, which says what the words are about.
    void AddTouchable()
    {
        var (page, popup) = (PageManager.I.GetCurrPageData()!, (Screens.Top as PopupData)?.Popup);
        var screen = popup?.Node ?? page.Page!.Node;
        _taken.AddRange(screen.FindAll<UIButton>(false).Select(static button => BoxOf(button.Node)));
        if (popup is not null)
        {
            // Beside its sheet there is room as a rule; where there is none, its buttons count once more.
            foreach (var name in (ReadOnlySpan<string>)["panel", "ribbon"]) if (popup.Node.Find(name) is { } part) _taken.Add(BoxOf(part));
            return;
        }
        if (TopBar.I?.UITopBar is { } counters)
            _taken.AddRange(counters.Node.FindAll<AUILobbyItem>(false).Select(static counter => BoxOf(counter.Node)));
        if (page.PageID == PageID.InGame) AddLevel(_world.Get<InGameManager>());
        else if (Global.MergePlay.IsMergeMode?.Invoke() is true) AddIsland(MergeManager.I.Board);
    }

    /// What lies there, also in the fog, the sites that ask for something, and the box about what was touched.
    void AddIsland(MergeBoard island)
    {
        _taken.AddRange(island.Cells.Where(static cell => cell.MergeBaseElement is { } thing && thing.Coord == cell.Coord)
            .Select(AShowHighlightMergeBoardCell.BoxOf));
        if (_world.Root.Find<UIMergeElementInfo>(false) is { } box) _taken.Add(BoxOf(box.Node));
    }

    /// Its board, without the places where nothing lies, the ways out below it, its number, and what it asks for.
    void AddLevel(InGameManager level)
    {
        var (half, camera, board) = (new Vector2(0.5f), level.CameraManager.Camera_Board, level.Board);
        var cells = board.CellsInView.Where(static cell => cell.BaseElement is not null || cell.CoverElement is not null);
        foreach (var place in cells.Select(cell => board.GetWorldPos(cell.Coord)).Concat(board.Sinkholes))
            _taken.Add(Box.FromCorners(camera.ToScreen(place - half), camera.ToScreen(place + half)));
        foreach (var tag in (ReadOnlySpan<string>)["Goals", "Moves", "LevelInfo"]) if (_world.FindTag(tag) is { } panel) _taken.Add(BoxOf(panel));
    }

    /// Moves the box up or down, no farther than needed, to where it covers least. The answer is how much that still is.
    internal float Place(UITextBox box)
    {
        box.Way = 0;
        var (parts, scale) = (box.Parts, UIManager.I.Canvas.Node.Scale.X);
        var (best, least) = (0f, float.MaxValue);
        foreach (var way in box.Ways(Step))
        {
            var moved = parts.ConvertAll(part => part with { Y = part.Y + way * scale });
            if (way != 0 && moved.Exists(part => part.Y < -1 || part.Top > _world.Screen.Size.Y)) continue;
            var covered = moved.Sum(part => _taken.Sum(taken => AreaOf(part.Expand(Margin * scale).Cut(taken))));
            if (covered < least) (best, least) = (way, covered);
            if (least == 0) break;
        }
        box.Way = best;
        return least;
    }

    static float AreaOf(Box? box) => box is { } part ? part.Width * part.Height : 0;
}
