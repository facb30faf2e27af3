using Fernwick;

namespace Game.Tests;

public class RemainingGoalsTests
{
    [Theory]
    [InlineData("UI/Screens/Popup/PrePlay")]
    [InlineData("UI/Screens/Popup/Continue")]
    [InlineData("UI/Screens/Popup/LevelFail")]
    public void The_highest_possible_number_of_goals_has_room(string popup)
    {
        using var world = new World(1);
        GameApp.Prepare(world);
        world.Screen.Size = new(1080, 1920);
        new Node(world, "canvas").Add<Canvas>();
        var goals = Template.Get(popup).Instantiate(world).Find<UIRemainingGoals>()!;
        goals.SetInfo([.. Enumerable.Range(1, 4).Select(static id => new InGameLevelSubData_Brief.GoalData { ID = id, count = 99 })]);
        world.Layouts.Update();

        var slots = goals.Node.Children.ToArray().Select(static slot => slot.Rect!.WorldBox).ToArray();
        var room = goals.Node.Rect!.Size.X + 1;
        Assert.True(slots[3].Right - slots[0].X <= room, $"{slots[3].Right - slots[0].X} in {room}");
    }

    /// <summary>Above the board, a ring counts as one goal, however many letters it still needs.</summary>
    [Fact]
    public void Remaining_goals_have_the_same_numbers_in_a_popup_as_above_the_board()
    {
        using var level = new TestBoard("G B _ _ / (R) R RA _", statements: "goal ring of letters all");
        var goals = Template.Get("UI/Common/RemainingGoals").Instantiate(World.Current).Find<UIRemainingGoals>()!;
        goals.SetInfo(level.Goals);
        Assert.Equal("1", Assert.Single(goals.Node.FindAll<Text>(false)).Value);
    }

    [Fact]
    public void The_last_ring_is_shown_with_its_missing_letters()
    {
        using var level = new TestBoard("G B _ _ / (R) R RA _", statements: "goal ring of letters all");
        var goals = Template.Get("UI/Common/RemainingGoals").Instantiate(World.Current).Find<UIRemainingGoals>()!;
        level.Tap();
        goals.SetInfo(level.Goals);
        var ring = goals.Node.Find<ElementView_SubStages>(false)!;
        Assert.Equal([PieceColorType.Green, PieceColorType.Blue, PieceColorType.Yellow],
            Enumerable.Range(0, 4).Select(ring.GetRemainColorInfoAt).OfType<ElementView_SubStages.ColorInfo>().Select(static info => info.colorType));
    }
}
