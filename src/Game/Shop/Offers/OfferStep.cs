namespace Fernwick;

/// When nothing else has opened, not even a prize, nor anything that the player has touched, one of the offers whose time has come does: no gift is
/// followed by a bill. A day gives its present first.
public sealed class OfferStep : ALobbyStep
{
    /// In which order others are asked when it is nobody's turn.
    static readonly ContentsOpenType[] order =
        [ContentsOpenType.StepUpPackage, ContentsOpenType.LobbyDealPackage, ContentsOpenType.NeverEndingParade];

    public override IEnumerator<Wait> Process()
    {
        if ((!MayRemind || HasCompany || !Arrival.IsForOffers) && !Arrival.IsPresentFirst) yield break;
        if (Global.Player is not { } player || Global.Notes is not { } notes || player.IsOverAllLevel()) yield break;
        var due = World.Root.FindAll<AUILobbyIcon>(false).FindAll(icon => icon is IForcedOffer offer && offer.IsDue(player));
        var turn = Array.IndexOf(order, CurrentOf(notes.currForceShowTypeCycle));
        if (due.MinBy(icon => (Array.IndexOf(order, ((IForcedOffer)icon).Type) - turn + order.Length) % order.Length) is not { } next)
        {
            HasMadeRoom = false;
            yield break;
        }
        HasMadeRoom = Arrival.IsPresentFirst;
        if (HasMadeRoom) yield break;
        PageManager.I.LiftCurtain();
        yield return next.Sign.Arrive();
        // The player may have set off to a level meanwhile.
        if (!MayRemind) yield break;
        Global.ChangeNotes(notes => notes.currForceShowTypeCycle = NextOf(((IForcedOffer)next).Type));
        ((IForcedOffer)next).OpenByItself();
    }

    internal static ContentsOpenType CurrentOf(ContentsOpenType type) =>
        type is ContentsOpenType.NeverEndingParade or ContentsOpenType.StepUpPackage ? type : ContentsOpenType.LobbyDealPackage;

    internal static ContentsOpenType NextOf(ContentsOpenType type) => type switch
    {
        ContentsOpenType.LobbyDealPackage => ContentsOpenType.StepUpPackage,
        ContentsOpenType.StepUpPackage => ContentsOpenType.NeverEndingParade,
        _ => ContentsOpenType.LobbyDealPackage,
    };
}
