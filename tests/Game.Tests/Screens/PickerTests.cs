using Fernwick;

namespace Game.Tests;

/// Ages from 5 to 80, and a dash before them.
public sealed class PickerTests : IDisposable
{
    readonly Stage stage = new();
    readonly UIWelcomeAgeScrollPicker drum;
    readonly List<int> chosen = [];

    public PickerTests()
    {
        ConstDataManager.Init();
        stage.Do("push Intro, open Welcome, wait");
        drum = stage.World.Root.Find<UIWelcomeAgeScrollPicker>()!;
        drum.onIndexChanged += chosen.Add;
    }

    public void Dispose() => stage.Dispose();

    /// Drags the drum to the left by this number of rows.
    void Drag(float rows, int frames) => stage.Drag(stage.PlaceOf("drum"), new(-112 * rows, 0), frames);

    bool CanEnter => stage.World.Root.Find("accept")!.Require<UIButton>().Interactable;

    [Theory]
    [InlineData(1.3f, 1)]
    [InlineData(1.7f, 2)]
    [InlineData(-1, 0)]
    public void A_drum_let_go_slowly_turns_to_the_nearest_row(float rows, int index)
    {
        drum.SnapTo(0);
        Drag(rows, 200);
        stage.Wait(1.5f);
        Assert.Equal((index, false), (drum.GetIndex(), drum.IsPlaying));
        Assert.Equal(index, chosen.LastOrDefault());
        Assert.Equal(stage.PlaceOf("drum").X, drum.GetUnit(index)!.Node.Rect!.WorldBox.Center.X, 0.5f);
    }

    [Fact]
    public void A_thrown_drum_runs_on_and_chooses_nothing_on_its_way()
    {
        Drag(3, 6);
        stage.Wait(0.1f);
        Assert.True(drum.IsPlaying);
        Assert.False(CanEnter);
        stage.Wait(1.5f);
        Assert.InRange(drum.GetIndex(), 5, 16);
        Assert.Equal([drum.GetIndex()], chosen);
        Assert.True(CanEnter);
    }

    [Fact]
    public void The_player_cannot_enter_without_an_age()
    {
        Assert.False(CanEnter);
        stage.Do("tap more, wait");
        Assert.Equal(28, drum.GetPickedAge());
        drum.SnapTo(999);
        stage.Wait(1);
        Assert.Equal((80, true), (drum.GetPickedAge(), CanEnter));
    }

    [Fact]
    public void After_an_arrow_the_player_can_enter_before_the_drum_has_stopped()
    {
        stage.World.Input.PressPointer(stage.PlaceOf("more"));
        stage.Wait(0.05f);
        stage.World.Input.ReleasePointer(stage.PlaceOf("more"));
        stage.Wait(0.05f);
        Assert.Equal((true, 28, true), (drum.IsPlaying, drum.GetPickedAge(), CanEnter));
    }

    /// The way of the drum from one row to the next takes longer than a step.
    [Fact]
    public void An_arrow_counts_on_while_it_is_held()
    {
        var more = stage.PlaceOf("more");
        stage.World.Input.PressPointer(more);
        stage.Wait(1.45f);
        stage.World.Input.ReleasePointer(more);
        stage.Wait(1);
        // The first step chooses an age, ten more follow.
        Assert.Equal(38, drum.GetPickedAge());
        stage.Do("tap less, wait");
        Assert.Equal(37, drum.GetPickedAge());
    }

    [Fact]
    public void An_age_can_be_typed()
    {
        foreach (var key in new[] { Key.Digit1, Key.Digit2, Key.Digit3, Key.Digit4 })
        {
            stage.World.Input.PressKey(key);
            stage.Wait(0.1f);
        }
        stage.Wait(1);
        Assert.Equal((34, true), (drum.GetPickedAge(), CanEnter));
    }
}
