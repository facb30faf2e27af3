using Fernwick;

namespace Game.Tests;

/// The board as it is seen and touched, from the real tables.
public class MergeBoardTests
{
    /// Somebody at the board of an episode.
    sealed class Visit : Touchscreen
    {
        public Visit(int episodeID = 1, ulong seed = 1) : base(new(seed))
        {
            GameApp.Prepare(World);
            var launcher = Template.Get("Scenes/OneMerge").Instantiate(World).Require<MergeSelfLauncher>();
            launcher.EpisodeID = episodeID;
            while (!launcher.IsReady)
            {
                World.Step(Frame);
                Thread.Sleep(1);
            }
            Global.MergeManagerForFakeServer.LockPieceGenerate = true;
            Wait(0.2f);
        }

        public static MergeBoard Board => MergeManager.I.Board;
        public static MergeData Record => Global.ServerUserInfo!.MergeInfo!;
        static Vector2 On(int x, int y) => MergeManager.I.CameraManager.Camera_Merge.ToScreen(Board.GetCell(new(x, y))!.Node.WorldPosition);
        public static int Shown(int x, int y) => Board.GetCell(new(x, y))!.MergeBaseElement?.ID ?? 0;

        public void Tap(int x, int y)
        {
            Tap(On(x, y));
            Rest();
        }

        public void Drag(int fromX, int fromY, int toX, int toY)
        {
            Drag(On(fromX, fromY), On(toX, toY) - On(fromX, fromY), 6);
            Rest();
        }

        /// Long enough that the board is held against the record.
        public void Rest()
        {
            Wait(2.5f);
            Assert.Empty(Errors);
        }

        /// Lays things there, as if they had come by themselves.
        public static void Put(params (int X, int Y, int ID)[] things)
        {
            var record = FakeServer.I.LoadServerUserData(NetworkCommon.MakeServerUserDataKey(Common.GUEST_USER_ID))!;
            foreach (var (x, y, id) in things) MergeSystemCommonLogic.SetElementOnBoard(record.mergeData, id, new(x, y));
            Global.UpdateServerUserInfo(record);
            Global.MergeSystemLocalLogic.ShowRecord();
        }
    }

    const int Drop = 100001001, Cell = 100001002, Comb = 100001003, Mill = 310101001;

    [Theory, InlineData(1), InlineData(2), InlineData(3)]
    public void Every_island_is_shown_as_it_is_recorded(int episodeID)
    {
        using var visit = new Visit(episodeID);
        Assert.Equal("", Global.MergeSystemLocalLogic.ShowRecord());
        Assert.All(Visit.Board.Cells, static cell => Assert.Equal(cell, Visit.Board.GetCell(cell.Coord)));
        visit.Rest();
    }

    [Fact]
    public void A_drag_moves_merges_and_changes_places()
    {
        using var visit = new Visit();
        visit.Drag(3, 1, 3, 3);
        Assert.Equal((0, Drop), (Visit.Shown(3, 1), Visit.Shown(3, 3)));
        visit.Drag(3, 3, 3, 2);
        Assert.Equal((0, Cell), (Visit.Shown(3, 3), Visit.Shown(3, 2)));
        Visit.Put((3, 3, Comb));
        visit.Drag(3, 2, 3, 3);
        Assert.Equal((Comb, Cell), (Visit.Shown(3, 2), Visit.Shown(3, 3)));

        // Beside the lawn, and onto what is held by fog.
        visit.Drag(3, 3, 4, 4);
        Assert.Equal(Cell, Visit.Shown(3, 3));
    }

    [Fact]
    public void A_spawner_is_taken_and_brings_things()
    {
        using var visit = new Visit();
        visit.Tap(2, 2);
        Assert.Equal(0, Visit.Shown(2, 2));
        Assert.Single(Visit.Record.spawnerUserDataList);
        var before = Visit.Record.mergeBaseElementDataList.Count;
        Global.MergeSystemLocalLogic.SpawnElementByProtocol(0, null);
        visit.Rest();
        Assert.Equal(before + 1, Visit.Record.mergeBaseElementDataList.Count);
    }

    /// The mill wants two cells and two combs. Each thing takes the place of its own sign.
    [Fact]
    public void A_building_stands_when_it_has_everything()
    {
        using var visit = new Visit();
        Visit.Put((3, 3, Comb), (2, 3, Cell), (2, 4, Cell), (3, 2, Comb));
        visit.Tap(3, 3);
        visit.Tap(2, 3);
        visit.Drag(2, 4, 7, 7);
        Assert.Equal(Mill, Visit.Shown(7, 7));
        visit.Tap(3, 2);
        Assert.Equal(210101001, Visit.Shown(7, 7));
        Assert.Equal(210101001, Visit.Shown(8, 8));
    }
}
