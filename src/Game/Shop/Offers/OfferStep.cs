namespace Fernwick;

/// <summary>Lets the baskets, the lucky ladder and the parade make their offers in turn.</summary>
public sealed class OfferStep : ALobbyStep
{
    /// <summary>Value of `Announcement.ArrivalsWaited` that an offer begins with.
    /// Offers come days apart: without this, short visits would never show one.</summary>
    const int HeadStart = 2;

    /// <summary>Order in which the contents are asked for an offer, beginning with the one whose turn it is.
    /// `NextOf` chooses whose turn comes after an offer.</summary>
    static readonly ContentsOpenType[] _order =
        [ContentsOpenType.StepUpPackage, ContentsOpenType.LobbyDealPackage, ContentsOpenType.NeverEndingParade];

    protected override IEnumerable<Announcement> Announce(PlayerView player)
    {
        if (player.IsOverAllLevel()) yield break;
        var due = World.Root.FindAll<AUILobbyIcon>(false).FindAll(icon => icon is IForcedOffer offer && offer.IsDue(player));
        var turn = Array.IndexOf(_order, CurrentOf(Global.Notes!.currForceShowTypeCycle));
        if (due.MinBy(icon => (Array.IndexOf(_order, ((IForcedOffer)icon).Type) - turn + _order.Length) % _order.Length) is { } next)
            yield return new(AnnouncementKind.Offer, () => Open((IForcedOffer)next)) { Icon = next, ArrivalsWaited = HeadStart };
    }

    static IEnumerator<Wait> Open(IForcedOffer offer)
    {
        Global.ChangeNotes(notes => notes.currForceShowTypeCycle = NextOf(offer.Type));
        offer.OpenByItself();
        yield break;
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
