namespace Fernwick;

/// <summary>Callbacks from the merge board to its screens. Screens set them while they are enabled; the board skips those that are null.</summary>
public sealed partial class MergePlay
{
    // ---- questions to the page

    public Func<Vector2, bool>? CheckInventoryArea { get; set; }
    public Func<Vector2, bool>? CheckSpawnerArea { get; set; }
    public Func<bool>? IsMergeMode { get; set; }

    // ---- counters and buttons of the page

    public Action? ShowNewEpisodeButton { get; set; }
    public Action? ShowInventoryCount { get; set; }
    public Action? ShowAlbumCount { get; set; }
    public Action? UpdateSpawnerInfo { get; set; }

    // ---- the bar of spawners; the first number is the slot

    /// <summary>Raised when a merge has given experience to a spawner: `OnUpgradeSpawner` if the spawner has grown by that, else `OnSetSpawnerExp`.
    /// The vector is the position of the merged element on the screen.</summary>
    public event Action<int, Vector2>? OnSetSpawnerExp, OnUpgradeSpawner;

    /// <summary>Raised when the player takes a new spawner. The vector is the position on the board where the spawner lay.</summary>
    public event Action<int, Vector2>? OnObtainSpawner;
    public event Action<int>? OnEnableSpawnerRecommend;
    public event Action<int>? OnDisableSpawnerRecommend;

    // ---- moves of the player

    public event Action<Coord>? OnBeforeProtocol_TouchBoard, OnAfterProtocol_TouchBoard;
    public event Action<Coord, Coord>? OnBeforeProtocol_DragBoard, OnAfterProtocol_DragBoard;
    public event Action<Protocol_MergeSystem_InsertToElementInventory.ResponseParam?>? OnAfterProtocol_InsertToElementInventory;
    public event Action<Coord>? OnInputted;

    /// <summary>Raised when the box about an element opens, so that a lesson's text box can make room.</summary>
    public event Action? OnBoxOpened;
    public void NoteBoxOpened() => OnBoxOpened?.Invoke();

    /// <summary>Raised after the answer to each move. The record already has the result of the move.</summary>
    public event Action? OnMoved;

    /// <summary>Raised when a finished building and everything that it brings have been shown.</summary>
    public event Action? OnFeastOver;
    public Action<bool>? PointAtInventory { get; set; }

    public Action? ShowInventoryFullToast { get; set; }

    // ---- events for lessons and other rooms

    /// <summary>Called when a lesson may begin, for example about a finished building or a puzzle piece.</summary>
    public Action<TutorialConditionType>? OnLessonMoment { get; set; }

    public Action? OnNewEpisode { get; set; }

    // ---- the change of episodes; callbacks get the merge board's record, and an action to call at their end

    public Action<MergeData, Action>? ShowUIClearEpisode { get; set; }
    public Action<MergeData, Action>? ShowUIStartNextEpisode { get; set; }
    public Action? HideSpawners { get; set; }
    public Action? MoveChangeEpisodeCloudIn { get; set; }
    public Action? MoveChangeEpisodeCloudOut { get; set; }
    public Action? MoveUIOut { get; set; }
    public Action? MoveUIIn { get; set; }
    public Action? MoveNewEpisodeButtonOut { get; set; }

    // ---- things that fly to the page, and their targets

    public Action? OnPuzzlePieceArrived { get; set; }

    /// <summary>Called when the player has made a thing for the first time, which adds it to the book.</summary>
    public Action? OnNewThing { get; set; }

    // Callbacks for a building's star in the bar of spawners. The first number is the slot of the spawner, the second one the ID of the building.
    public Action<int, int>? AwaitLandmarkStar { get; set; }
    public Func<int, int, Node?>? GetLandmarkStar { get; set; }
    public Action<int, int>? OnLandmarkStarArrived { get; set; }

    public Node? AlbumButton { get; set; }
    public Node? InventoryButton { get; set; }

    /// <summary>Button for the presents that wait beside the board.</summary>
    public Node? RewardButton { get; set; }

    /// <summary>Returns the position of a slot's button, in the space of the screens.</summary>
    public Func<int, Vector2>? GetSpawnerUIWorldPos { get; set; }

    /// <summary>Keeps the box about an element open while a popup lies over the page.</summary>
    public Action? KeepShowingElementInfo { get; set; }
}
