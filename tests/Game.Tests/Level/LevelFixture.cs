using Fernwick;

namespace Game.Tests;

/// <summary>A level written as text, with its board built and nothing moving yet.</summary>
sealed class LevelFixture : IDisposable
{
    readonly World _world;

    public InGameManager Manager { get; }
    public InGameLogic Logic => Manager.Logic;
    public Board Board => Manager.Board;

    public LevelFixture(string text, Action<InGameStartInfo>? tables = null)
    {
        _world = new(1);
        Manager = HeadlessGame.OpenBoard(_world, hasViews: false);
        if (tables is not null)
        {
            Manager.StartInfo.tryDifficultyID = 7;
            tables(Manager.StartInfo);
        }

        var faults = new List<Fault>();
        var level = LevelText.Read("test", text, faults);
        Assert.Empty(faults);
        Manager.SetLevelDatas(level);
        Manager.GoalManager.Init();
        Logic.Spawner.ResetSpawn();
        Logic.Spawner.InitSpawnInfo();
        Logic.BoardMaker.InitBoard();
        Logic.Spawner.UpdateRemainSpawnCount();
    }

    /// <summary>The IDs of the base elements in a column, from the lowest visible cell up. 0 stands for none.</summary>
    public int[] Column(int x) => [.. Board.CellsInView.Where(cell => cell.Coord.x == x).Select(cell => cell.BaseElement?.ID ?? 0)];

    /// <summary>Elements that wait above a column, from the lowest hidden cell up.</summary>
    public ABaseElement[] Waiting(int x) =>
        [.. Board.Cells.Where(cell => cell.Spawn && cell.Coord.x == x).Select(cell => cell.BaseElement).OfType<ABaseElement>()];

    public void Clear(params Coord[] coords)
    {
        foreach (var coord in coords) Board.DestroyBaseElement(coord);
    }

    public void Dispose() => _world.Dispose();
}
