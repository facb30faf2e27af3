using Fernwick;

namespace Game.Tests;

/// <summary>Touches that come while the fair is still appearing.</summary>
public sealed class WayOnVisitTests
{
    /// <summary>On the way to the fair, the play button moves across the places of other buttons.</summary>
    [Fact]
    public void A_touch_on_the_inbox_during_the_way_home_from_the_island_opens_the_inbox()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(25, ContentsOpenType.PrePlayBooster);
        visitor.LookAround();
        var inbox = visitor.Find("inbox")!.Rect!.WorldBox.Center;
        visitor.StartLevel();
        visitor.WinLevel(0);
        visitor.Wait(2);
        visitor.Tap("powerUps");
        visitor.Until(static () => Visitor.Popup == PopupID.PrePlay);
        visitor.Press(Key.Escape);
        visitor.Tap("build");
        visitor.Until(static () => MergeManager.I is { MergeInputController.Enabled: true });
        visitor.Tap("home");
        visitor.Until(() => visitor.Find("play") is { } play && play.Rect!.WorldBox.Contains(inbox));
        visitor.Tap(inbox);
        visitor.Wait(2);
        Assert.Equal((PopupID.None, PanelID.LobbyInbox), (Visitor.Popup, visitor.World.Root.Find<UINewLobby>()!.GetFocusedPanelID()));
        Assert.Empty(visitor.Errors);
    }
}
