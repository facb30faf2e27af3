namespace Fernwick;

/// All that is handed over in passing at an arrival comes together, after the prizes that leave the player a choice. Whom one of those leads
/// into a level gets it on the way back.
public sealed class PassingPrizeStep : ALobbyStep
{
    public override bool HasPrize => true;

    public override IEnumerator<Wait> Process() => Arrival.HandOver();
}
