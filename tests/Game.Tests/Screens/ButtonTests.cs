using Fernwick;

namespace Game.Tests;

public class ButtonTests : IDisposable
{
    readonly Stage stage = new();
    readonly UIButton button;

    public ButtonTests()
    {
        stage.Do("push Intro");
        button = stage.Pages.Node.Find<UIButton>()!;
    }

    public void Dispose() => stage.Dispose();

    /// `steps`: where the pointer goes. `expected`: whether the button is sunk after each step.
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
        var (at, away) = (stage.PlaceOf("Intro_button"), new Vector2(10, 10));
        var input = stage.World.Input;
        var face = button.TargetTransform!;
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
                default: button.Interactable = step == "on"; break;
            }
            stage.Wait(0.2f);
            states.Add(face.Position.Y < 0 ? "sunk" : "up");
        }
        Assert.Equal(expected, string.Join(' ', states));
        Assert.Equal(isClick, stage.Story.Contains("Intro clicked"));
        Assert.Empty(UIButton.tweeningHashSet);
    }

    [Fact]
    public void A_button_that_is_switched_off_while_pressed_is_forgotten()
    {
        stage.World.Input.PressPointer(stage.PlaceOf("Intro_button"));
        stage.Wait(0.05f);
        Assert.Single(UIButton.tweeningHashSet);
        button.Node.Active = false;
        Assert.Empty(UIButton.tweeningHashSet);
        Assert.Equal(Vector2.Zero, button.TargetTransform!.Position);
        stage.World.Input.ReleasePointer(default);
        stage.Wait(0.1f);
        Assert.DoesNotContain("Intro clicked", stage.Story);
    }

    [Fact]
    public void A_button_that_a_key_presses_is_seen_to_move()
    {
        stage.Do("key Return");
        Assert.True(button.TargetTransform!.Position.Y < 0);
        Assert.Single(UIButton.tweeningHashSet);
        stage.Wait(0.2f);
        Assert.Equal(0, button.TargetTransform.Position.Y, 0.001f);
        Assert.Empty(UIButton.tweeningHashSet);
    }

    [Fact]
    public void A_click_is_reported_with_its_screen_and_a_short_path()
    {
        var reports = new List<(string, bool, bool, string)>();
        AnalyticsProxy.buttonClickEvent = (screen, isYes, isPopup, path) => reports.Add((screen, isYes, isPopup, path));
        stage.Do("tap Intro_button, open Shop, wait, tap Shop_close");
        Assert.Equal([("Intro", true, false, "Intro/I_b"), ("Shop", false, true, "Shop/TP/S_p/S_c")], reports);
    }

    [Fact]
    public void A_disabled_button_shakes_and_rests_where_it_was()
    {
        var (sounds, face) = (new List<string>(), button.TargetTransform!);
        stage.World.Sounds.Started += sounds.Add;
        button.Interactable = false;
        for (var i = 0; i < 2; i++)
        {
            stage.World.Input.PressPointer(stage.PlaceOf("Intro_button"));
            stage.Wait(0.03f);
            Assert.NotEqual(0, face.Position.X);
            stage.World.Input.ReleasePointer(stage.World.Input.PointerPosition);
            stage.Wait(0.04f);
        }
        stage.Wait(0.3f);
        Assert.Equal(0, face.Position.Length(), 0.001f);
        Assert.Equal(["sfx_element_click_wrong", "sfx_element_click_wrong"], sounds);
        Assert.DoesNotContain("Intro clicked", stage.Story);
    }

    [Fact]
    public void A_click_sounds()
    {
        var sounds = new List<string>();
        stage.World.Sounds.Started += sounds.Add;
        stage.Do("tap Intro_button, tap margin");
        Assert.Equal(["sfx_common_click"], sounds);
    }
}
