using Fernwick;

namespace Game.Tests;

public sealed class FailedStartTests
{
    [Fact]
    public void The_title_tells_the_player_when_the_start_has_failed()
    {
        using var visit = new HeadlessVisit(new KeyValueStore(), new MovedClock(new(2027, 2, 3, 12, 0, 0)));
        visit.Until(static () => HeadlessVisit.Popup == PopupID.Welcome);
        visit.World.Root.Find<UIIntro>()!._stuckSeconds = 0.1f;
        // Without its way to the cloud, the title can't go on.
        var link = CloudLink.I;
        CloudLink.I = null;
        visit.World.Root.Find<UIWelcome>()!.Pop();
        visit.Until(static () => HeadlessVisit.Popup == PopupID.GeneralForceOneButton);
        CloudLink.I = link;
        Assert.Contains(visit.World.Root.Find<UIGeneralForceOneButton>()!.Node.FindAll<Text>(), static text => text.Value == "The fair can’t open");
    }
}
