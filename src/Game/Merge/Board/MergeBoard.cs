namespace Fernwick;

/// <summary>The merge board: its cells with their content, the picture of the island, and the ship.</summary>
public sealed class MergeBoard : Component
{
    /// <summary>The ship of the first episode is built on two cells. The lower one has these coordinates; the y of the upper one is `ShipCellYOffset`
    /// higher. The finished ship replaces both cells.</summary>
    public const int ShipCoordX = 0, ShipCoordY = 7, ShipCellYOffset = 1;

    readonly List<MergeBoardCell> _mergeBoardCellList = [];
    readonly Dictionary<Coord, MergeBoardCell> _cellDictionary = [];
    readonly Node _islandViewParent = null!;
    readonly ClipPlayer _shipAnimation = null!;
    Node? _islandView;

    public Node ZeroCoord { get; private set; } = null!;
    public Node CellParent { get; private set; } = null!;
    public Node ShipCellZero { get; private set; } = null!;

    /// <summary>Point on the ship where spawners arrive, and from which they leave.</summary>
    public Node ShipDeck { get; private set; } = null!;

    // ---- cells, in the order of the record

    public List<MergeBoardCell> Cells => _mergeBoardCellList;
    public MergeBoardCell? GetCell(Coord coord) => _cellDictionary.GetValueOrDefault(coord);

    public void AddCell(MergeBoardCell cell)
    {
        _mergeBoardCellList.Add(cell);
        _cellDictionary.TryAdd(cell.Coord, cell);
    }

    public MergeBaseElement? FindMergeBaseElement(uint UID)
    {
        foreach (var cell in _mergeBoardCellList) if (cell.MergeBaseElement is { } element && element.UID == UID) return element;
        return null;
    }

    public void DestroyAllCell()
    {
        foreach (var cell in _mergeBoardCellList) cell.Destroy();
        _mergeBoardCellList.Clear();
        _cellDictionary.Clear();
    }

    void DestroyCell(MergeBoardCell cell)
    {
        cell.Destroy();
        _mergeBoardCellList.Remove(cell);
        _cellDictionary.Remove(cell.Coord);
    }

    /// <summary>Updates the exchange icons after a delivery or an opened cover.</summary>
    public void CheckEnableAllTweenExchange(MergeData oldMergeInfo)
    {
        foreach (var cell in _mergeBoardCellList)
            if (cell.MergeBaseElement is { } element && element.Coord == cell.Coord) element.CheckEnableTweenExchange(oldMergeInfo);
    }

    // ---- the picture of the island

    public void SetIslandView(int episodeID)
    {
        _islandView?.Destroy();
        _islandView = Template.Get(FindView("Merge/IslandView/Episode_{0}", episodeID)).Instantiate(World, _islandViewParent);
        IslandLight.Of(episodeID).ColourLandscape(_islandView);
    }

    /// <summary>Returns the path for this episode, or for the last one before it that has a template.</summary>
    internal static string FindView(string path, int episodeID)
    {
        while (episodeID > 1 && !Engine.Resources.Current.Exists(string.Format(path, episodeID))) episodeID--;
        return string.Format(path, episodeID);
    }

    // ---- the ship

    public void ActiveShipObject(bool isActive) => _shipAnimation.Node.Active = isActive;
    public void PlayShipAnim_Appear() => _shipAnimation.Play("ani_mergeShip_appear");
    public void PlayShipAnim_Idle() => _shipAnimation.Play("ani_mergeShip_idle");
    public void PlayShipAnim_Disappear() => _shipAnimation.Play("ani_mergeShip_disappear");
    public bool IsPlayingShipAnimation() => _shipAnimation.IsPlaying;

    public bool IsShipTouched(Vector2 worldPosition) =>
        _shipAnimation.Node.IsActive && _shipAnimation.Node.Find<Sprite>() is { } hull && hull.Hits(hull.Node.ToLocal(worldPosition));

    public void RockShip()
    {
        var ship = _shipAnimation.Node;
        World.Tweens.Kill(ship);
        ship.Sequence().Append(ship.RotateTo(5, 0.1f).Ease(Ease.OutQuad)).Append(ship.RotateTo(-4, 0.16f).Ease(Ease.InOutQuad))
            .Append(ship.RotateTo(0, 0.16f).Ease(Ease.InOutQuad));
    }

    /// <summary>Removes the cells of the ship once it is built.</summary>
    public void DestroyShipCell()
    {
        if (_mergeBoardCellList.Find(cell => cell.MergeBaseElement?.ID == Global.MergePlay.Constants.mergeShipElementID) is not { } ship)
            return;
        if (GetCell(new(ship.Coord.x, ship.Coord.y + ShipCellYOffset)) is { } above) DestroyCell(above);
        DestroyCell(ship);
    }
}
