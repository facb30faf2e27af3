using Fernwick;

namespace Game.Tests;

/// <summary>Tests a picker of ages from 5 to 80, with a dash before them.</summary>
public sealed class PickerTests : IDisposable
{
    readonly Stage _stage = new();
    readonly UIWelcomeAgeScrollPicker _drum;
    readonly List<int> _chosen = [];

    public PickerTests()
    {
        ConstDataManager.Init();
        _stage.Do("push Intro, open Welcome, wait");
        _drum = _stage.World.Root.Find<UIWelcomeAgeScrollPicker>()!;
        _drum.onIndexChanged += _chosen.Add;
    }

    public void Dispose() => _stage.Dispose();

    /// <summary>Drags the drum to the left by this number of rows.</summary>
    void Drag(float rows, int frames) => _stage.Drag(_stage.PlaceOf("drum"), new(-112 * rows, 0), frames);

    bool CanEnter => _stage.World.Root.Find("accept")!.Require<UIButton>().Interactable;

    [Theory]
    [InlineData(1.3f, 1)]
    [InlineData(1.7f, 2)]
    [InlineData(-1, 0)]
    public void A_drum_let_go_slowly_turns_to_the_nearest_row(float rows, int index)
    {
        _drum.SnapTo(0);
        Drag(rows, 200);
        _stage.Wait(1.5f);
        Assert.Equal((index, false), (_drum.GetIndex(), _drum.IsPlaying));
        Assert.Equal(index, _chosen.LastOrDefault());
        Assert.Equal(_stage.PlaceOf("drum").X, _drum.GetUnit(index)!.Node.Rect!.WorldBox.Center.X, 0.5f);
    }

    [Fact]
    public void A_thrown_drum_runs_on_and_chooses_nothing_on_its_way()
    {
        Drag(3, 6);
        _stage.Wait(0.1f);
        Assert.True(_drum.IsPlaying);
        Assert.False(CanEnter);
        _stage.Wait(1.5f);
        Assert.InRange(_drum.GetIndex(), 5, 16);
        Assert.Equal([_drum.GetIndex()], _chosen);
        Assert.True(CanEnter);
    }

    [Fact]
    public void The_player_cannot_enter_without_an_age()
    {
        Assert.False(CanEnter);
        _stage.Do("tap more, wait");
        Assert.Equal(28, _drum.GetPickedAge());
        _drum.SnapTo(999);
        _stage.Wait(1);
        Assert.Equal((80, true), (_drum.GetPickedAge(), CanEnter));
    }

    [Fact]
    public void After_an_arrow_the_player_can_enter_before_the_drum_has_stopped()
    {
        _stage.World.Input.PressPointer(_stage.PlaceOf("more"));
        _stage.Wait(0.05f);
        _stage.World.Input.ReleasePointer(_stage.PlaceOf("more"));
        _stage.Wait(0.05f);
        Assert.Equal((true, 28, true), (_drum.IsPlaying, _drum.GetPickedAge(), CanEnter));
    }

    /// <summary>The way of the drum from one row to the next takes longer than a step.</summary>
    [Fact]
    public void An_arrow_counts_on_while_it_is_held()
    {
        var more = _stage.PlaceOf("more");
        _stage.World.Input.PressPointer(more);
        _stage.Wait(1.45f);
        _stage.World.Input.ReleasePointer(more);
        _stage.Wait(1);
        // The first step chooses an age, ten more follow.
        Assert.Equal(38, _drum.GetPickedAge());
        _stage.Do("tap less, wait");
        Assert.Equal(37, _drum.GetPickedAge());
    }

    [Fact]
    public void An_age_can_be_typed()
    {
        foreach (var key in new[] { Key.Digit1, Key.Digit2, Key.Digit3, Key.Digit4 })
        {
            _stage.World.Input.PressKey(key);
            _stage.Wait(0.1f);
        }
        _stage.Wait(1);
        Assert.Equal((34, true), (_drum.GetPickedAge(), CanEnter));
    }
}
