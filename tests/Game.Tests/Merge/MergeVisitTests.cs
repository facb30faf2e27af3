using Fernwick;

namespace Game.Tests;

/// The merge board as a player meets it: from the fair, by touching what is there.
public sealed class MergeVisitTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("merge").FullName;

    public void Dispose() => Directory.Delete(folder, true);

    static MergeData Board => Visitor.Player.MergeInfo!;

    Visitor VisitAt(int level)
    {
        var visitor = new Visitor(folder);
        visitor.EnterTheFair();
        visitor.GoTo(level);
        visitor.Wait(1);
        return visitor;
    }

    [Fact]
    public void A_player_goes_to_the_board_lets_things_grow_and_comes_home()
    {
        using var visitor = VisitAt(7);
        visitor.Tap("build");
        visitor.Until(static () => MergeManager.I is { MergeInputController.Enabled: true });
        TapThing(visitor, static row => row.obtainSpawnerID != 0);
        var (energy, things) = (Visitor.Player.GetEnergy(), Board.mergeBaseElementDataList.Count);
        for (var i = 0; i < 3; i++) visitor.Tap("spawner");
        visitor.Until(static () => !MergeManager.I!.MergeAnimationManager.IsPlayingMergeAnimation());
        Assert.Equal((energy - 3, things + 3), (Visitor.Player.GetEnergy(), Board.mergeBaseElementDataList.Count));

        visitor.Tap("home");
        visitor.Until(static () => !UIManager.IsDimmerEnabled());
        visitor.Tap("play");
        visitor.Until(static () => Visitor.Popup == PopupID.PrePlay);
        Assert.Empty(visitor.Errors);
    }

    /// Touches the first such thing that lies free.
    static void TapThing(Visitor visitor, Predicate<MergeElementData> isMeant)
    {
        visitor.Until(static () => !UIManager.IsDimmerEnabled());
        var cell = MergeManager.I!.Board.Cells.Find(cell => cell is { MergeCoverElement: null, MergeBaseElement.TableData: { } row } && isMeant(row))!;
        visitor.Tap(MergeManager.I.CameraManager.Camera_Merge.ToScreen(cell.Node.WorldPosition));
        visitor.Wait(1);
    }

    [Fact]
    public void Before_its_level_the_board_says_when_it_opens()
    {
        using var visitor = VisitAt(4);
        visitor.Tap("build");
        visitor.Wait(0.3f);
        Assert.NotNull(visitor.World.Root.Find<UIMsgModeless>());
        Assert.Empty(visitor.Errors);
    }
}
