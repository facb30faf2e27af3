namespace Fernwick;

/// <summary>Something that a content wants to show to a player who has come into the fair. `ArrivalRules` decide when it is shown.</summary>
public sealed record Announcement(AnnouncementKind Kind, Func<IEnumerator<Wait>> Show)
{
    /// <summary>Arrivals in a row at which the content had something to show, but could not show it.
    /// A content may add some, to come before others of its kind.</summary>
    public int ArrivalsWaited { get; init; }

    /// <summary>Smallest `ArrivalsWaited` at which this is shown. Set for a parcel if a popup of the same content
    /// may hand over the prize first.</summary>
    public int Patience { get; init; }

    /// <summary>The icon that appears in the fair before the popup opens.</summary>
    public AUILobbyIcon? Icon { get; init; }

    /// <summary>The content that this introduces to the player. Noted when this is shown.</summary>
    public ContentsOpenType Introduces { get; init; }

    /// <summary>Picture of a parcel's giver.</summary>
    public Picture? Giver { get; init; }

    /// <summary>True for a parcel that opens a chest. Prizes that are also announced as parcels then lie in the chest,
    /// and open no popup of their own.</summary>
    public bool IsChest { get; init; }

    /// <summary>The step that has announced this.</summary>
    public ALobbyStep? Speaker { get; init; }
}

/// <summary>Kinds of announcements, in the order in which they are shown.
/// All below `Parcel` are invitations, which `ArrivalRules` space out.</summary>
public enum AnnouncementKind
{
    /// <summary>Something that the player has a right to at once: a link, a late purchase, a gift of the support.</summary>
    Service,

    /// <summary>The host's greeting. On a new day, only services and parcels follow until the daily bonus is collected.</summary>
    Greeting,

    /// <summary>The end of a league, a race or a season, or of all levels.</summary>
    Result,

    /// <summary>A prize with a popup of its own.</summary>
    Prize,

    /// <summary>A prize that leaves the player no choice. All parcels come together, in one box or one line.</summary>
    Parcel,

    /// <summary>A content that has opened lately, and that the player has not met.</summary>
    Opening,

    /// <summary>A new race, a new season, or another invitation.</summary>
    News,

    /// <summary>The standings of a contest, with the player's place.</summary>
    Reminder,

    /// <summary>A basket, the lucky ladder, or the question for a review.</summary>
    Offer,
}
