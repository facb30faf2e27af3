using Fernwick;

namespace Game.Tests;

/// Somebody who has never played, and does what is shown, or something else.
public sealed class LevelLessonTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("lesson").FullName;

    public void Dispose() => Directory.Delete(folder, true);

    static bool IsLessonRunning => TutorialManager.IsBehaviorTreeRunning;

    static bool IsOver(int lesson) => Visitor.Player.IsEndedTutorialID(lesson);

    Visitor Come(int level)
    {
        var visitor = new Visitor(folder) { HasLessons = true };
        visitor.Enter();
        if (level > 1) visitor.StartLevel(level);
        WaitForFinger(visitor);
        return visitor;
    }

    static Node? Finger(Visitor visitor) => visitor.World.FindTag(TutorialTags.FINGER);

    static Vector2 At(Visitor visitor, Coord coord) =>
        visitor.Level.CameraManager.Camera_Board.ToScreen(visitor.Level.Board.GetWorldPos(coord));

    static void WaitForFinger(Visitor visitor) => visitor.Until(() => Finger(visitor) is not null && !UIManager.IsDimmerEnabled());

    [Theory]
    [InlineData(1, 1001, 1)]
    [InlineData(2, 1002, 2)]
    [InlineData(3, 1003, 1)]
    [InlineData(4, 1004, 2)]
    [InlineData(5, 1005, 1)]
    public void Who_follows_the_finger_learns_the_lesson(int level, int lesson, int taps)
    {
        using var visitor = Come(level);
        for (var tap = 0; tap < taps; tap++)
        {
            WaitForFinger(visitor);
            var moves = visitor.Level.GoalManager.ElapsedMoveCount;
            visitor.Tap(Finger(visitor)!.WorldPosition);
            Assert.Equal(moves + 1, visitor.Level.GoalManager.ElapsedMoveCount);
        }
        if (level == 1)
        {
            // What the level asks for. A touch puts it away, and pops nothing that nobody could see.
            visitor.Until(() => visitor.World.FindTag(TutorialTags.TEXTBOX) is not null && !UIManager.IsDimmerEnabled());
            visitor.Wait(1);
            visitor.Tap(At(visitor, new(2, 2)));
            Assert.Equal(1, visitor.Level.GoalManager.ElapsedMoveCount);
        }
        visitor.Until(() => IsOver(lesson) && !IsLessonRunning);
        AssertFree(visitor);
    }

    /// The seven dew drops, and then both power-ups: the finger is at one of each only.
    [Theory, InlineData(4, 7), InlineData(5, 7), InlineData(5, 6), InlineData(6, 6), InlineData(6, 5)]
    public void Whatever_is_lit_in_level_4_answers(int x, int y)
    {
        using var visitor = Come(4);
        visitor.Tap(At(visitor, new(x, y)));
        Assert.Equal(1, visitor.Level.GoalManager.ElapsedMoveCount);
        visitor.Until(() => Finger(visitor) is null);
        WaitForFinger(visitor);
        var cracker = visitor.Level.Board.CellsInView.Find(static cell => cell.BaseElement?.ID is 101 or 102)!;
        var bomb = visitor.Level.Board.CellsInView.Find(static cell => cell.BaseElement?.ID == 111)!;
        Assert.Equal(1, Coord.Distance(cracker.Coord, bomb.Coord));
        visitor.Tap(At(visitor, cracker.Coord));
        visitor.Until(static () => IsOver(1004) && !IsLessonRunning);
        Assert.Equal(2, visitor.Level.GoalManager.ElapsedMoveCount);
    }

    /// Nothing is dark, held or locked any more.
    static void AssertFree(Visitor visitor)
    {
        visitor.Until(() => visitor.Level.State != InGameState.Play || !visitor.Level.Logic.IsPlayingOrWaiting() && !UIManager.IsDimmerEnabled());
        Assert.Null(visitor.World.FindTag(TutorialTags.SCREEN));
        Assert.Null(visitor.World.FindTag(TutorialTags.TEXTBOX));
        Assert.Equal(LineDirType.None, visitor.Level.Logic.PowerUps.FixedLineDir);
        if (visitor.Level.State == InGameState.Play)
        {
            var moves = visitor.Level.GoalManager.ElapsedMoveCount;
            visitor.TapBoard();
            Assert.Equal(moves + 1, visitor.Level.GoalManager.ElapsedMoveCount);
        }
        Assert.Empty(visitor.Errors);
    }

    /// However the other pieces lie: else the finger has nothing to point at, and only the blocker is lit.
    [Theory, InlineData(3), InlineData(6), InlineData(7), InlineData(8), InlineData(9), InlineData(10), InlineData(11), InlineData(16),
        InlineData(21), InlineData(31), InlineData(36), InlineData(41), InlineData(112), InlineData(126)]
    public void A_new_blocker_has_a_group_beside_it(int number)
    {
        const int Boards = 300;
        File.WriteAllText(Path.Combine(folder, "find.xml"),
            "<Node><BehaviorTree><FindBoardGroupBeside elementIDList='$Blocker' storeResult='$Coord' /></BehaviorTree></Node>");
        var faults = new List<Fault>();
        var level = LevelText.Read("test", File.ReadAllText(Content.FileOf($"Levels/1/{number}.txt")), faults);
        Assert.Empty(faults);
        var hasGroup = HeadlessGame.PlayAll(HeadlessGame.RandomPlayer, Boards, (game, seed) =>
        {
            game.World.Resources = Resources.Plain.With(folder);
            game.Start(level, (ulong)seed, new());
            var tree = Template.Get("find").Instantiate(game.World).Require<BehaviorTree>();
            tree.SetVariable("Blocker", DataManager.I.FindTutorialData(LevelIDType.Release, 1, number, TutorialConditionType.InGamePlayStart)!
                .highlightElementIDList.ToList());
            tree.Begin();
            tree.Node.Destroy();
            return tree.Status == TreeStatus.Success;
        });
        Assert.Equal(-1, Array.IndexOf(hasGroup, false));
    }

    [Fact]
    public void Two_taps_aside_end_a_lesson_that_waits()
    {
        using var visitor = Come(2);
        var aside = At(visitor, new(0, 6));
        for (var taps = 0; taps < 3; taps++) visitor.Tap(aside);
        visitor.Wait(1);
        Assert.True(IsLessonRunning);
        visitor.Tap(aside);
        visitor.Wait(0.2f);
        Assert.True(IsLessonRunning);
        Assert.Equal(0, visitor.Level.GoalManager.ElapsedMoveCount);
        visitor.Tap(aside);
        visitor.Until(static () => !IsLessonRunning);
        Assert.True(IsOver(1002));
        AssertFree(visitor);
    }

    [Fact]
    public void The_back_key_in_haste_puts_a_lesson_off_and_then_skips_it()
    {
        using var visitor = Come(2);
        visitor.Press(Key.Escape);
        visitor.Until(static () => !IsLessonRunning);
        Assert.Equal(PopupID.None, Visitor.Popup);
        Assert.False(IsOver(1002));
        visitor.Tap("options");
        visitor.Tap("restart");
        WaitForFinger(visitor);
        visitor.Press(Key.Escape);
        visitor.Until(static () => !IsLessonRunning);
        Assert.True(IsOver(1002));
        AssertFree(visitor);
    }

    [Fact]
    public void Who_opens_the_menu_first_finds_the_lesson_behind_it()
    {
        using var visitor = Come(2);
        visitor.Tap("options");
        visitor.Until(static () => Visitor.Popup == PopupID.InGameOption);
        visitor.Wait(0.5f);
        Assert.Null(visitor.World.FindTag(TutorialTags.TEXTBOX));
        visitor.Press(Key.Escape);
        WaitForFinger(visitor);
        Assert.False(IsOver(1002));

        visitor.Tap("options");
        visitor.Tap("leave");
        visitor.Until(static () => Visitor.Page == PageID.NewLobby && !UIManager.IsDimmerEnabled());
        Assert.False(IsLessonRunning);
        visitor.Tap("play");
        visitor.Tap("play");
        WaitForFinger(visitor);
        Assert.Empty(visitor.Errors);
    }

    [Fact]
    public void Who_can_save_nothing_is_told_so_before_the_first_lesson()
    {
        Directory.CreateDirectory(Path.Combine(folder, "store.db-wal"));
        using var visitor = new Visitor(folder) { HasLessons = true };
        visitor.Enter();
        visitor.Until(static () => Visitor.Popup == PopupID.MsgConfirm);
        visitor.Wait(3);
        Assert.Null(visitor.World.FindTag(TutorialTags.TEXTBOX));
        visitor.Tap("no");
        WaitForFinger(visitor);
    }

    [Fact]
    public void A_lesson_that_the_end_of_the_game_cuts_off_begins_again()
    {
        using (Come(1)) { }
        using var visitor = new Visitor(folder) { HasLessons = true };
        visitor.Enter();
        WaitForFinger(visitor);
        visitor.TapBoard();
        visitor.Until(() => visitor.World.FindTag(TutorialTags.TEXTBOX) is not null);
        visitor.TapBoard();
        visitor.Until(static () => IsOver(1001));
        AssertFree(visitor);
    }
}
