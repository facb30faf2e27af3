using Fernwick;

namespace Game.Tests;

public sealed class AlertBadgeTests : IDisposable
{
    readonly string _folder = Directory.CreateTempSubdirectory("badge").FullName;
    readonly World _world = new(1);
    readonly UIAlertManager _alerts;

    public AlertBadgeTests()
    {
        _world.Resources = _world.Resources.With(_folder);
        _ = new LocalSaveManager(new());
        _alerts = new Node(_world).Add<UIAlertManager>();
    }

    public void Dispose()
    {
        _world.Dispose();
        Patience.Delete(_folder);
    }

    [Fact]
    public void A_badge_is_visible_while_any_of_its_alerts_is_on()
    {
        File.WriteAllText(Path.Combine(_folder, "icon.xml"), """<Node template="UI/Common/AlertBadge" alerts="PonyRace, ForestLeague" />""");
        var mark = Template.Get("icon").Instantiate(_world).Find("mark")!;
        var states = new List<bool> { mark.Active };
        foreach (var (type, show) in new[] { (AlertType.ForestLeague, true), (AlertType.PonyRace, true), (AlertType.ForestLeague, false),
            (AlertType.StepUpPackage, true), (AlertType.PonyRace, false) })
        {
            _alerts.Mark(type, show);
            states.Add(mark.Active);
        }
        Assert.Equal([false, true, true, true, true, false], states);
    }

    [Fact]
    public void Each_player_has_their_own_alerts()
    {
        _alerts.Load("Ann");
        _alerts.Mark(AlertType.PonyRace, true);
        _alerts.Load("Bob");
        Assert.False(_alerts.IsShowing(AlertType.PonyRace));
        _alerts.Load("Ann");
        Assert.True(_alerts.IsShowing(AlertType.PonyRace));
    }

    [Fact]
    public void The_alert_that_is_always_shown_cannot_be_switched_off()
    {
        var told = 0;
        _alerts.onChangedValue += (_, _) => told++;
        _alerts.Mark(AlertType.Always, false);
        Assert.True(_alerts.IsShowing(AlertType.Always));
        Assert.Equal(0, told);
    }
}
