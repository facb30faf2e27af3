using Fernwick;

namespace Game.Tests;

public sealed class PrePlayVisitTests
{
    [Fact]
    public void A_finger_held_on_a_power_up_is_told_what_it_does_and_chooses_nothing()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(30);
        visitor.LookAround();
        visitor.Tap("play");
        visitor.Until(static () => Visitor.Popup == PopupID.PrePlay);
        visitor.Wait(1);
        var booster = visitor.World.Root.FindAll<UIPrePlayBoosterListUnit>().First(static unit => unit.Node.IsActive);
        var wasSelected = booster.IsSelected;
        visitor.World.Input.PressPointer(booster.Node.WorldPosition);
        visitor.Wait(0.5f);
        Assert.Equal(PopupID.MsgTooltip, Visitor.Popup);
        visitor.World.Input.ReleasePointer(booster.Node.WorldPosition);
        visitor.Wait(0.5f);
        Assert.Equal((PopupID.PrePlay, wasSelected), (Visitor.Popup, booster.IsSelected));
        Assert.Empty(visitor.Errors);
    }
}
