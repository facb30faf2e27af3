using Fernwick;

namespace Game.Tests;

/// Steps that no lesson of today takes: whoever writes the next one finds them working.
public sealed class StepTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("steps").FullName;
    readonly Visitor visitor = new();

    public StepTests() => visitor.Enter();

    public void Dispose()
    {
        visitor.Dispose();
        Patience.Delete(folder);
    }

    /// Waits at its end.
    void Begin(string steps)
    {
        File.WriteAllText(Path.Combine(folder, "lesson.xml"), $"<Node><BehaviorTree>{steps}<WaitCall callID='Done' /></BehaviorTree></Node>");
        visitor.World.Resources = visitor.World.Resources.With(folder);
        BehaviorTreeManager.I.Run("lesson", "", null, null);
        visitor.Wait(0.1f);
        Assert.True(BehaviorTreeManager.I.IsRunning);
        Assert.Empty(visitor.Errors);
    }

    void End()
    {
        WaitCall.Call("Done");
        visitor.Until(static () => !BehaviorTreeManager.I.IsRunning);
    }

    [Fact]
    public void The_board_comes_above_the_dark_and_takes_touches_everywhere()
    {
        visitor.StartLevel(30);
        var camera = visitor.Level.CameraManager.Camera_Board;
        var order = camera.Order;
        Begin("""
            <ShowScreen /><DisableTouchBoard /><EnableTouchBoard whiteCoordList="" />
            <TaggedTransformToCamera taggedTransform="BoardCamera" storeResult="$Camera" /><SetCameraDepth camera="$Camera" depth="22" />
            """);
        Assert.Equal(22, camera.Order);
        visitor.TapBoard();
        Assert.Equal(1, visitor.Level.GoalManager.ElapsedMoveCount);
        End();
        Assert.Equal(order, camera.Order);
    }

    [Fact]
    public void All_of_the_island_is_lit_when_no_cell_is_named()
    {
        visitor.GoTo(30, ContentsOpenType.Merge);
        visitor.LookAround();
        visitor.Tap("build");
        visitor.Until(static () => Global.MergePlay.IsMergeMode?.Invoke() is true && !UIManager.IsDimmerEnabled());
        Begin("<ShowHighlightMergeBoardCell />");
        var light = UICustomHighlightShapeScreen.I.Node.FindAll<UIHighlightShape>(false).Single().Node.Rect!.WorldBox;
        var camera = MergeManager.I.CameraManager.Camera_Merge;
        Assert.All(MergeManager.I.Board.Cells, cell => Assert.True(light.Contains(camera.ToScreen(cell.Node.WorldPosition))));
        End();
    }
}
