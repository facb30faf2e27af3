using Fernwick;

namespace Game.Tests;

/// <summary>Tests taps that come before the move of the last one has finished.</summary>
public sealed class FastTapVisitTests
{
    /// <summary>Seconds from one tap to the next, and seconds for which the finger is down.</summary>
    const float Pause = 0.3f, Touch = 0.08f;

    /// <summary>A colour that no other piece has.</summary>
    const int Color = 5;

    /// <summary>Returns a player in a level without any group except the given ones: "0,0 1,0" are two pieces side by side.</summary>
    static Visitor Come(params string[] groups)
    {
        var visitor = new Visitor();
        visitor.Enter();
        visitor.StartLevel(2);
        visitor.Until(static () => !UIManager.IsDimmerEnabled());
        visitor.LackInAll(999);
        var board = visitor.Level.Board;
        foreach (var cell in board.CellsInView) board.ChangeBaseElement(1 + (cell.Coord.x + 2 * cell.Coord.y) % 4, cell.Coord);
        foreach (var coord in groups.SelectMany(static group => group.Split(' ')).Select(Read)) board.ChangeBaseElement(Color, coord);
        return visitor;
    }

    static Coord Read(string coord) => new(coord[0] - '0', coord[2] - '0');

    static void TapWhereItIsSeen(Visitor visitor, ABaseElement element) =>
        TapAt(visitor, visitor.Level.CameraManager.Camera_Board.ToScreen(element.Node.WorldPosition));

    static void TapAt(Visitor visitor, Vector2 place)
    {
        visitor.World.Input.PressPointer(place);
        visitor.Wait(Touch);
        visitor.World.Input.ReleasePointer(place);
        visitor.Wait(Pause - Touch);
    }

    /// <summary>The second and the third group lie above the first one, and fall.</summary>
    [Theory]
    [InlineData("0,0 1,0 2,0 3,0 4,0", 0)]
    [InlineData("0,0 1,0 2,0 3,0 4,0 5,0 6,0", 0)]
    [InlineData("0,0 1,0 2,0 3,0 4,0 5,0 6,0 0,1 1,1", 0)]
    [InlineData("0,0", ElementIDs.PowerUpLineHor)]
    public void Groups_tapped_while_a_power_up_is_made_or_at_work_are_all_cleared(string first, int powerUp)
    {
        using var visitor = Come(first, "1,3 1,4", "4,3 4,4");
        var board = visitor.Level.Board;
        if (powerUp != 0) board.ChangeBaseElement(powerUp, Read(first));
        ABaseElement[] touched = [board.GetBaseElement(Read(first))!, board.GetBaseElement(new(1, 3))!, board.GetBaseElement(new(4, 4))!];
        var uids = Array.ConvertAll(touched, static element => element.UID);
        foreach (var element in touched) TapWhereItIsSeen(visitor, element);
        visitor.Wait(1.5f);
        Assert.Equal((3, 0), (visitor.Level.GoalManager.ElapsedMoveCount, uids.Count(uid => board.GetElement(uid) is not null)));
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void A_tap_that_has_waited_in_vain_is_not_used_by_a_later_lesson()
    {
        using var visitor = Come("1,3 1,4");
        var (level, place) = (visitor.Level, visitor.Level.CameraManager.Camera_Board.ToScreen(visitor.Level.Board.GetWorldPos(new(1, 3))));
        using (TopDimmer.I.Hold("test"))
        {
            TapAt(visitor, place);
            visitor.Wait(1.5f);
        }
        level.InputController.KeepOneTap(place);
        visitor.Wait(0.5f);
        Assert.Equal(0, level.GoalManager.ElapsedMoveCount);
        TapAt(visitor, place);
        Assert.Equal(1, level.GoalManager.ElapsedMoveCount);
    }

    /// <summary>The tap comes just when the lesson begins. The lesson's words about new things can still be read.</summary>
    [Theory]
    [InlineData(2, 0.75f), InlineData(3, 0.8f), InlineData(4, 0.85f), InlineData(5, 0.9f)]
    public void A_tap_on_what_a_lesson_is_about_to_show_makes_the_move(int level, float seconds)
    {
        var place = default(Vector2);
        for (var isTapping = false;; isTapping = true)
        {
            using var visitor = new Visitor { HasLessons = true };
            visitor.Enter();
            visitor.SeeBoardComeDown(level);
            visitor.Wait(seconds);
            if (isTapping) TapAt(visitor, place);
            visitor.Wait(0.5f);
            Assert.Equal(isTapping ? 1 : 0, visitor.Level.GoalManager.ElapsedMoveCount);
            if (isTapping) return;
            place = visitor.World.FindTag(TutorialTags.Finger)!.WorldPosition;
        }
    }
}
