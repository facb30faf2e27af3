namespace Fernwick;

/// With each wagon that was opened the parade passes through the fair, and is longer by that one.
public sealed class FairParade : AFairKeepsake
{
    /// From one side of the fair, where nobody sees it, to the other.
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
