using Fernwick;

namespace Game.Tests;

public sealed class AlertBadgeTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("badge").FullName;
    readonly World world = new(1);
    readonly UIAlertManager alerts;

    public AlertBadgeTests()
    {
        world.Resources = world.Resources.With(folder);
        _ = new LocalSaveManager(new());
        alerts = new Node(world).Add<UIAlertManager>();
    }

    public void Dispose()
    {
        world.Dispose();
        Patience.Delete(folder);
    }

    [Fact]
    public void A_badge_is_seen_while_any_of_its_alerts_is()
    {
        File.WriteAllText(Path.Combine(folder, "icon.xml"), """<Node template="UI/Common/AlertBadge" alerts="PonyRace, ForestLeague" />""");
        var mark = Template.Get("icon").Instantiate(world).Find("mark")!;
        var states = new List<bool> { mark.Active };
        foreach (var (type, show) in new[] { (AlertType.ForestLeague, true), (AlertType.PonyRace, true), (AlertType.ForestLeague, false),
            (AlertType.StepUpPackage, true), (AlertType.PonyRace, false) })
        {
            alerts.Mark(type, show);
            states.Add(mark.Active);
        }
        Assert.Equal([false, true, true, true, true, false], states);
    }

    [Fact]
    public void Each_player_has_their_own_alerts()
    {
        alerts.Load("Ann");
        alerts.Mark(AlertType.PonyRace, true);
        alerts.Load("Bob");
        Assert.False(alerts.IsShowing(AlertType.PonyRace));
        alerts.Load("Ann");
        Assert.True(alerts.IsShowing(AlertType.PonyRace));
    }

    [Fact]
    public void The_alert_that_is_always_shown_cannot_be_switched_off()
    {
        var told = 0;
        alerts.onChangedValue += (_, _) => told++;
        alerts.Mark(AlertType.Always, false);
        Assert.True(alerts.IsShowing(AlertType.Always));
        Assert.Equal(0, told);
    }
}
