using Fernwick;

namespace Game.Tests;

/// <summary>A player at the merge board of an island.</summary>
sealed class Visit : WatchedScreen
{
    public Visit(int episodeID = 1, ulong seed = 1) : base(new(seed))
    {
        GameApp.Prepare(World);
        var launcher = Template.Get("Scenes/OneMerge").Instantiate(World).Require<MergeSelfLauncher>();
        launcher.EpisodeID = episodeID;
        Patience.Until(() => launcher.IsReady, () => World.Step(Frame));
        Global.MergeHost.LockPieceGenerate = true;
        Wait(0.2f);
    }

    public static MergeBoard Board => MergeManager.I.Board;
    public static MergeData Record => Global.Player!.MergeData!;
    public static Vector2 On(int x, int y) => MergeManager.I.CameraManager.Camera_Merge.ToScreen(Board.GetCell(new(x, y))!.Node.WorldPosition);
    public static int Shown(int x, int y) => Board.GetCell(new(x, y))!.MergeBaseElement?.ID ?? 0;

    public static int Cover(int x, int y) => Board.GetCell(new(x, y))!.MergeCoverElement?.ID ?? 0;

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

    public void Hold(int x, int y, float seconds)
    {
        World.Input.PressPointer(On(x, y));
        Wait(seconds);
        World.Input.ReleasePointer(On(x, y));
        Rest();
    }

    /// <summary>Waits until the board has been compared with the record.</summary>
    public void Rest()
    {
        Wait(2.5f);
        Assert.True(Errors.Count == 0, string.Join('\n', Errors));
    }

    /// <summary>Puts things on the board, as if they had come by themselves.</summary>
    public static void Put(params (int X, int Y, int ID)[] things)
    {
        var record = RecordKeeper.I.LoadRecord(RecordKeeper.MakeKey(NotesKeeper.GuestUserID))!;
        foreach (var (x, y, id) in things) MergeRules.SetElementOnBoard(record.mergeData, id, new(x, y));
        Global.UpdatePlayer(record);
        Global.MergePlay.MatchRecord();
    }
}
