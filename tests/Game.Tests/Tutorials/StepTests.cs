using Fernwick;

namespace Game.Tests;

/// <summary>Tests steps that no lesson uses today, so that they work once a lesson does.</summary>
public sealed class StepTests : IDisposable
{
    readonly string _folder = Directory.CreateTempSubdirectory("steps").FullName;
    readonly Visitor _visitor = new();

    public StepTests() => _visitor.Enter();

    public void Dispose()
    {
        _visitor.Dispose();
        Patience.Delete(_folder);
    }

    /// <summary>Begins a lesson with these steps, which waits at its end.</summary>
    void Begin(string steps)
    {
        File.WriteAllText(Path.Combine(_folder, "lesson.xml"), $"<Node><BehaviorTree>{steps}<WaitCall callID='Done' /></BehaviorTree></Node>");
        _visitor.World.Resources = _visitor.World.Resources.With(_folder);
        BehaviorTreeManager.I.Run("lesson", "", null, null);
        _visitor.Wait(0.1f);
        Assert.True(BehaviorTreeManager.I.IsRunning);
        Assert.Empty(_visitor.Errors);
    }

    void End()
    {
        WaitCall.Call("Done");
        _visitor.Until(static () => !BehaviorTreeManager.I.IsRunning);
    }

    [Fact]
    public void The_board_comes_above_the_dark_and_takes_touches_everywhere()
    {
        _visitor.StartLevel(30);
        var camera = _visitor.Level.CameraManager.Camera_Board;
        var order = camera.Order;
        Begin("""
            <ShowScreen /><DisableTouchBoard /><EnableTouchBoard whiteCoordList="" />
            <TaggedTransformToCamera taggedTransform="BoardCamera" storeResult="$Camera" /><SetCameraDepth camera="$Camera" depth="22" />
            """);
        Assert.Equal(22, camera.Order);
        _visitor.TapBoard();
        Assert.Equal(1, _visitor.Level.GoalManager.ElapsedMoveCount);
        End();
        Assert.Equal(order, camera.Order);
    }

    [Fact]
    public void The_whole_island_is_lit_if_no_cell_is_named()
    {
        _visitor.GoTo(30, ContentsOpenType.Merge);
        _visitor.LookAround();
        _visitor.Tap("build");
        _visitor.Until(static () => Global.MergePlay.IsMergeMode?.Invoke() is true && !UIManager.IsDimmerEnabled());
        Begin("<ShowHighlightMergeBoardCell />");
        var light = UICustomHighlightShapeScreen.I.Node.FindAll<UIHighlightShape>(false).Single().Node.Rect!.WorldBox;
        var camera = MergeManager.I.CameraManager.Camera_Merge;
        Assert.All(MergeManager.I.Board.Cells, cell => Assert.True(light.Contains(camera.ToScreen(cell.Node.WorldPosition))));
        End();
    }

    [Fact]
    public void The_hand_can_tap_without_its_ring()
    {
        _visitor.StartLevel(30);
        foreach (var hasRing in (bool[])[true, false])
        {
            Begin($"<ShowFingerAtBoard coord='3 3' hasRing='{(hasRing ? "true" : "false")}' />");
            Assert.Equal(hasRing, _visitor.World.Root.Find<FingerController>()!.Node.Find("ring")!.Active);
            End();
        }
    }

    [Theory]
    [InlineData("true")]
    [InlineData("false")]
    public void A_lesson_whose_button_is_missing_comes_again_unless_isSaveOnFailure_is_set(string isSaveOnFailure)
    {
        const int Enter = 3001;
        var path = Path.Combine(_folder, DataManager.I.GetTutorialData(Enter)!.behaviorTreePath + ".xml");
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path,
            $"<Node><BehaviorTree><WaitButton buttonTransform='Nowhere' isSaveOnFailure='{isSaveOnFailure}' /></BehaviorTree></Node>");
        _visitor.World.Resources = _visitor.World.Resources.With(_folder);
        Global.ChangeNotes(static notes => notes.isOnTutorial = true);
        _visitor.GoTo(6);
        _visitor.Until(static () => Visitor.Popup == PopupID.Reward);
        _visitor.Wait(1);
        _visitor.Press(Key.Escape);
        _visitor.Wait(3);
        Assert.Equal((isSaveOnFailure == "true", 0), (Visitor.Player.IsEndedTutorialID(Enter), TutorialManager.I.CurrentID));
        Assert.Contains("Nowhere", Assert.Single(_visitor.Errors));
    }
}
