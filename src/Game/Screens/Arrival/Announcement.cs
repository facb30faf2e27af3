namespace Fernwick;

/// Something that a content wants to show to a player who has come into the fair. `ArrivalRules` decide when.
public sealed record Announcement(AnnouncementKind Kind, Func<IEnumerator<Wait>> Show)
{
    /// Arrivals in a row at which the content had something to show, but no turn. A content may add some, to come before others of the same kind.
    public int ArrivalsWaited { get; init; }

    /// Least value of `ArrivalsWaited` with which it is shown. For a parcel that lets a window of the same content go first.
    public int Patience { get; init; }

    /// The icon that appears in the fair before the window opens.
    public AUILobbyIcon? Icon { get; init; }

    /// The content that the player meets for the first time. Noted when it is shown.
    public ContentsOpenType Introduces { get; init; }

    /// Stands for the giver of a parcel.
    public Picture? Giver { get; init; }

    /// True for a parcel that opens a chest: what can be handed over lies in it, and has no window of its own.
    public bool IsChest { get; init; }

    /// The content that has announced it.
    public ALobbyStep? Speaker { get; init; }
}

/// In the order in which they are shown.
public enum AnnouncementKind
{
    /// The player is owed it, and it can't wait: a link, a late purchase, a gift of the support.
    Service,

    /// The host says hello. On a new day nothing else follows until its present is taken.
    Greeting,

    /// Something has ended: a league, a race, a season, the road.
    Result,

    /// A prize with a window of its own.
    Prize,

    /// A prize that leaves the player no choice. All of them come together, in one box or one line.
    Parcel,

    /// A win has opened a content that the player has not met.
    Opening,

    /// Another race, another season.
    News,

    /// A table with the player's place.
    Reminder,

    /// A basket, a ladder, the question for a review.
    Offer,
}
