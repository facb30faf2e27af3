namespace Fernwick;

/// Something that a content wants to show to a player who has come into the fair. `ArrivalRules` decide when it is shown.
public sealed record Announcement(AnnouncementKind Kind, Func<IEnumerator<Wait>> Show)
{
    /// Arrivals in a row at which the content had something to show, but could not show it. A content may add some, to come before others of its
    /// kind.
    public int ArrivalsWaited { get; init; }

    /// Smallest `ArrivalsWaited` at which this is shown. Set for a parcel if a popup of the same content may hand over the prize first.
    public int Patience { get; init; }

    /// The icon that appears in the fair before the popup opens.
    public AUILobbyIcon? Icon { get; init; }

    /// The content that this introduces to the player. Noted when this is shown.
    public ContentsOpenType Introduces { get; init; }

    /// Picture of a parcel's giver.
    public Picture? Giver { get; init; }

    /// True for a parcel that opens a chest. Prizes that are also announced as parcels then lie in the chest, and open no popup of their own.
    public bool IsChest { get; init; }

    /// The step that has announced this.
    public ALobbyStep? Speaker { get; init; }
}

/// Kinds of announcements, in the order in which they are shown. All below `Parcel` are invitations, which `ArrivalRules` space out.
public enum AnnouncementKind
{
    /// Something that the player has a right to at once: a link, a late purchase, a gift of the support.
    Service,

    /// The host's greeting. On a new day, only services and parcels follow until the daily bonus is collected.
    Greeting,

    /// The end of a league, a race or a season, or of all levels.
    Result,

    /// A prize with a popup of its own.
    Prize,

    /// A prize that leaves the player no choice. All parcels come together, in one box or one line.
    Parcel,

    /// A content that has opened lately, and that the player has not met.
    Opening,

    /// A new race, a new season, or another invitation.
    News,

    /// The standings of a contest, with the player's place.
    Reminder,

    /// A basket, the lucky ladder, or the question for a review.
    Offer,
}
