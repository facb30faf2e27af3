using Fernwick;

namespace Game.Tests;

/// <summary>A player of the whole game who builds on the island.</summary>
sealed class IslandVisitor : Visitor
{
    /// <summary>The player comes back to the game that `folder` has kept.</summary>
    public IslandVisitor(string folder) : base(folder) => Enter();

    /// <summary>The player is new, and stands at the fair in this level.</summary>
    public IslandVisitor(int level, string folder = "") : this(folder)
    {
        GoTo(level);
        Wait(1);
    }

    /// <summary>Returns a new player who has gone from the fair to the merge board.</summary>
    public static IslandVisitor AtBoard(int level, string folder = "")
    {
        var visitor = new IslandVisitor(level, folder);
        visitor.LookAround();
        visitor.GoToBoard();
        visitor.LookAround();
        return visitor;
    }

    public void GoToBoard()
    {
        Tap("build");
        Until(static () => MergeManager.I is { MergeInputController.Enabled: true } && !UIManager.IsDimmerEnabled());
    }

    /// <summary>The stored record, which a test may change. `Global.UpdatePlayer` shows the changes to the game.</summary>
    public static PlayerRecord OwnRecord => RecordKeeper.I.LoadRecord(RecordKeeper.MakeKey(Global.Notes!.ID))!;

    /// <summary>The player's island as the screens see it.</summary>
    public static MergeData Island => Player.MergeData!;

    /// <summary>Returns the point of the screen at which a cell of the board lies.</summary>
    public static Vector2 On(int x, int y) =>
        MergeManager.I.CameraManager.Camera_Merge.ToScreen(MergeManager.I.Board.GetCell(new(x, y))!.Node.WorldPosition);

    /// <summary>Messages that are shown now.</summary>
    public IEnumerable<string> Told => World.Root.FindAll<TweeningToastMessage>(false).Select(static toast => toast.Message);

    public void GoToMap()
    {
        LookAround();
        Tap("map");
        Until(static () => !UIManager.IsDimmerEnabled());
    }

    /// <summary>Taps the first element without a cover whose row fits.</summary>
    public void TapThing(Predicate<MergeElementData> matches)
    {
        Until(static () => !UIManager.IsDimmerEnabled());
        var cell = MergeManager.I!.Board.Cells.Find(cell => cell is { MergeCoverElement: null, MergeBaseElement.TableData: { } row }
            && matches(row))!;
        Tap(MergeManager.I.CameraManager.Camera_Merge.ToScreen(cell.Node.WorldPosition));
        Wait(1);
    }

    /// <summary>Removes all covers, puts these things on the board, and taps them one after the other.
    /// Returns the coins that the player had before.</summary>
    public int Bring(int[] elementIDs)
    {
        OwnRecord.mergeData.mergeCoverElementDataList.Clear();
        foreach (var cell in OwnRecord.mergeData.mergeBoardData.mergeBoardCellDataList) cell.coverElementUID = 0;
        var coords = Array.ConvertAll(elementIDs, static id => MergeRules.SetElementOnBoard(
            OwnRecord.mergeData, id, OwnRecord.mergeData.mergeBoardData.FindEmptyCellData()!.coord)!.coord);
        Global.UpdatePlayer(OwnRecord);
        Global.MergePlay.RestartMergeSystem();
        Wait(1);

        var coins = OwnRecord.GetCoin();
        foreach (var coord in coords)
        {
            Tap(On(coord.x, coord.y));
            Wait(1);
        }
        return coins;
    }

    /// <summary>Turns all building sites into their buildings, and gives the player all spawners of the island in their last stage.</summary>
    public static void FinishIsland()
    {
        foreach (var site in OwnRecord.mergeData.mergeBaseElementDataList.Where(static element => MergeIDs.IsSite(element.ID)))
            site.ID = Global.MergeHost.MergeChains.GetGoalElementID(site.ID);
        foreach (var group in DataManager.I.GetEpisodeData(OwnRecord.mergeData.currentEpisodeID)!.spawnerGroupIDs)
        {
            var spawners = DataManager.I.GetSortedMergeSpawnerDataList(group);
            OwnRecord.mergeData.spawnerUserDataList.Add(new() { ID = spawners[^1].ID });
            foreach (var spawner in spawners) OwnRecord.mergeData.mergeCollectionData.AddUnlockedSpawnerID(spawner.ID);
        }
        Global.UpdatePlayer(OwnRecord);
        Global.MergePlay.RestartMergeSystem();
    }
}
