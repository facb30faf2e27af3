namespace Fernwick;

/// What the merge board asks of its screens and tells them. They fill these while they are enabled; an empty one does nothing.
public sealed partial class MergePlay
{
    // ---- questions about the page

    public Func<Vector2, bool>? CheckInventoryArea { get; set; }
    public Func<Vector2, bool>? CheckSpawnerArea { get; set; }
    public Func<bool>? IsMergeMode { get; set; }

    // ---- counters and buttons of the page

    public Action? ShowNewEpisodeButton { get; set; }
    public Action? ShowInventoryCount { get; set; }
    public Action? ShowAlbumCount { get; set; }
    public Action? UpdateSpawnerInfo { get; set; }

    // ---- the bar of spawners, by their slots

    /// With the place of the merged element on the screen.
    public event Action<int, Vector2>? OnSetSpawnerExp, OnUpgradeSpawner;

    /// With the place on the board where it lay.
    public event Action<int, Vector2>? OnObtainSpawner;
    public event Action<int>? OnEnableSpawnerRecommend;
    public event Action<int>? OnDisableSpawnerRecommend;

    // ---- before and after what the player does

    public event Action<Coord>? OnBeforeProtocol_TouchBoard, OnAfterProtocol_TouchBoard;
    public event Action<Coord, Coord>? OnBeforeProtocol_DragBoard, OnAfterProtocol_DragBoard;
    public event Action<Protocol_MergeSystem_InsertToElementInventory.ResponseParam?>? OnAfterProtocol_InsertToElementInventory;
    public event Action<Coord>? OnInputted;

    /// The box about a thing has opened: who speaks there gives way.
    public event Action? OnBoxOpened;
    public void NoteBox() => OnBoxOpened?.Invoke();

    /// The record has what came of it.
    public event Action? OnMoved;

    /// A building stands, and all that it brings has been seen.
    public event Action? OnFeastOver;
    public Action<bool>? PointAtInventory { get; set; }

    public Action? ShowInventoryFullToast { get; set; }

    // ---- for whoever teaches, and whoever tells others of the player

    /// A building stands, or a piece of the puzzle has come: there may be a lesson about it.
    public Action<TutorialConditionType>? OnLessonMoment { get; set; }

    public Action? OnNewEpisode { get; set; }

    // ---- the change of episodes: each takes the record and what to do at its end

    public Action<MergeData, Action>? ShowUIClearEpisode { get; set; }
    public Action<MergeData, Action>? ShowUIStartNextEpisode { get; set; }
    public Action? HideSpawners { get; set; }
    public Action? MoveChangeEpisodeCloudIn { get; set; }
    public Action? MoveChangeEpisodeCloudOut { get; set; }
    public Action? MoveUIOut { get; set; }
    public Action? MoveUIIn { get; set; }
    public Action? MoveNewEpisodeButtonOut { get; set; }

    // ---- what flies to the page, and where to

    public Action? OnPuzzlePieceArrived { get; set; }

    /// The player has made something for the first time: it has its place in the book.
    public Action? OnNewThing { get; set; }

    // The star of a landmark, by the slot of its spawner and its own ID: it isn't lit before it has flown there.
    public Action<int, int>? AwaitLandmarkStar { get; set; }
    public Func<int, int, Node?>? GetLandmarkStar { get; set; }
    public Action<int, int>? OnLandmarkStarArrived { get; set; }

    public Node? AlbumButton { get; set; }
    public Node? InventoryButton { get; set; }

    /// Where presents wait for room on the board.
    public Node? RewardButton { get; set; }

    /// Where the button of a slot is, in the space of the screens.
    public Func<int, Vector2>? GetSpawnerUIWorldPos { get; set; }

    /// The box about an element stays open while a popup lies over the page.
    public Action? KeepShowingElementInfo { get; set; }
}
