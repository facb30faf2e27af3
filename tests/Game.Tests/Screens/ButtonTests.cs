using Fernwick;

namespace Game.Tests;

public class ButtonTests : IDisposable
{
    readonly Stage _stage = new();
    readonly UIButton _button;

    public ButtonTests()
    {
        _stage.Do("push Intro");
        _button = _stage.Pages.Node.Find<UIButton>()!;
    }

    public void Dispose() => _stage.Dispose();

    /// <summary>`steps`: where the pointer goes. `expected`: whether the button is sunk after each step.</summary>
    [Theory]
    [InlineData("down up", "sunk up", true)]
    [InlineData("quick", "up", true)]
    [InlineData("down away up", "sunk up up", false)]
    [InlineData("down away back up", "sunk up sunk up", true)]
    [InlineData("away down back up", "up up up up", false)]
    [InlineData("off down on up", "up up up up", false)]
    [InlineData("down off up on", "sunk sunk up up", false)]
    public void A_click_begins_and_ends_on_the_button(string steps, string expected, bool isClick)
    {
        var (at, away) = (_stage.PlaceOf("Intro_button"), new Vector2(10, 10));
        var input = _stage.World.Input;
        var face = _button.TargetTransform!;
        input.MovePointer(at);
        var states = new List<string>();
        foreach (var step in steps.Split(' '))
        {
            switch (step)
            {
                case "down": input.PressPointer(input.PointerPosition); break;
                case "up": input.ReleasePointer(input.PointerPosition); break;
                case "quick":
                    input.PressPointer(input.PointerPosition);
                    input.ReleasePointer(input.PointerPosition);
                    break;
                case "away": input.MovePointer(away); break;
                case "back": input.MovePointer(at); break;
                default: _button.Interactable = step == "on"; break;
            }
            _stage.Wait(0.2f);
            states.Add(face.Position.Y < 0 ? "sunk" : "up");
        }
        Assert.Equal(expected, string.Join(' ', states));
        Assert.Equal(isClick, _stage.Story.Contains("Intro clicked"));
        Assert.Empty(UIButton.tweeningHashSet);
    }

    [Fact]
    public void A_button_that_is_switched_off_while_pressed_returns_to_its_place()
    {
        _stage.World.Input.PressPointer(_stage.PlaceOf("Intro_button"));
        _stage.Wait(0.05f);
        Assert.Single(UIButton.tweeningHashSet);
        _button.Node.Active = false;
        Assert.Empty(UIButton.tweeningHashSet);
        Assert.Equal(Vector2.Zero, _button.TargetTransform!.Position);
        _stage.World.Input.ReleasePointer(default);
        _stage.Wait(0.1f);
        Assert.DoesNotContain("Intro clicked", _stage.Story);
    }

    [Fact]
    public void A_button_that_a_key_presses_is_seen_to_move()
    {
        _stage.Do("key Return");
        Assert.True(_button.TargetTransform!.Position.Y < 0);
        Assert.Single(UIButton.tweeningHashSet);
        _stage.Wait(0.2f);
        Assert.Equal(0, _button.TargetTransform.Position.Y, 0.001f);
        Assert.Empty(UIButton.tweeningHashSet);
    }

    [Fact]
    public void A_click_is_reported_with_its_screen_and_a_short_path()
    {
        var reports = new List<(string, bool, bool, string)>();
        AnalyticsProxy.buttonClickEvent = (screen, isYes, isPopup, path) => reports.Add((screen, isYes, isPopup, path));
        _stage.Do("tap Intro_button, open Shop, wait, tap Shop_close");
        Assert.Equal([("Intro", true, false, "Intro/I_b"), ("Shop", false, true, "Shop/TP/S_p/S_c")], reports);
    }

    [Fact]
    public void A_disabled_button_shakes_and_rests_where_it_was()
    {
        var (sounds, face) = (new List<string>(), _button.TargetTransform!);
        _stage.World.Sounds.Started += sounds.Add;
        _button.Interactable = false;
        for (var i = 0; i < 2; i++)
        {
            _stage.World.Input.PressPointer(_stage.PlaceOf("Intro_button"));
            _stage.Wait(0.03f);
            Assert.NotEqual(0, face.Position.X);
            _stage.World.Input.ReleasePointer(_stage.World.Input.PointerPosition);
            _stage.Wait(0.04f);
        }
        _stage.Wait(0.3f);
        Assert.Equal(0, face.Position.Length(), 0.001f);
        Assert.Equal(["sfx_element_click_wrong", "sfx_element_click_wrong"], sounds);
        Assert.DoesNotContain("Intro clicked", _stage.Story);
    }

    [Fact]
    public void A_click_plays_a_sound()
    {
        var sounds = new List<string>();
        _stage.World.Sounds.Started += sounds.Add;
        _stage.Do("tap Intro_button, tap margin");
        Assert.Equal(["sfx_common_click"], sounds);
    }
}
