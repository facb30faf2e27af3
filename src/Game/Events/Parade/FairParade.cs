namespace Fernwick;

/// <summary>The parade passes through the fair each time the player has opened a wagon, and is one wagon longer then.</summary>
public sealed class FairParade : AFairKeepsake
{
    /// <summary>`Way`: distance from one side of the fair to the other. At both ends the parade is out of sight.
    /// `Seconds`: time for this way.</summary>
    const float Way = 2400, Seconds = 9;

    UIParadeTrain _train = null!;

    protected override void Show(PlayerRecord record) { }

    protected override void Welcome(PlayerRecord record, PlayerRecord before)
    {
        var opened = ParadeRules.CountOpenedWagons(record);
        if (record.paradeStartTicks != before.paradeStartTicks || opened <= ParadeRules.CountOpenedWagons(before)) return;
        _train.Pass(opened, 0, Way, Seconds);
    }
}
