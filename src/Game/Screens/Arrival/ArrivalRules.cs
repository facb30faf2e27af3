using static Fernwick.AnnouncementKind;

namespace Fernwick;

/// Decides what is shown next to a player who has come into the fair. `docs/arrival.md` has the rules as a player could tell them.
public static class ArrivalRules
{
    public const int LevelsBetweenNews = 2, LevelsBetweenReminders = 4;

    /// Arrivals after which prizes make room for news, reminders and offers, and fly by to players who go on, and an offer may follow a box. They are
    /// counted anew at each start of the game.
    public const int LongWait = 4;

    /// Returns null if all that waits has to wait for another arrival.
    public static Announcement? ChooseNext(IEnumerable<Announcement> waiting, Visit visit)
    {
        var welcome = waiting.Where(one => IsWelcome(one, visit)).ToArray();
        if (Array.Exists(welcome, static one => one.IsChest || one.Kind == Opening || one.Kind > Opening && one.ArrivalsWaited >= LongWait))
            welcome = Array.FindAll(welcome, one => one.Kind != Prize || !Array.Exists(welcome, other => IsParcelOf(other, one)));
        return welcome.OrderBy(static one => one.Kind == Reminder || one.Kind == Offer && one.ArrivalsWaited >= LongWait ? News : one.Kind)
            .ThenByDescending(static one => one.ArrivalsWaited).ThenBy(static one => one.Kind).FirstOrDefault();
    }

    /// The prize can also be handed over: then it leaves the one window to a chest, an opening, or news that have waited long.
    static bool IsParcelOf(Announcement parcel, Announcement prize) => parcel.Kind == Parcel && parcel.Speaker == prize.Speaker;

    public static bool IsWelcome(Announcement one, Visit visit) => one.ArrivalsWaited >= one.Patience && one.Kind switch
    {
        Service or Greeting or Parcel => true,
        _ when visit.Coming == Coming.NewDay => false,
        // One window at most wants an answer between two levels.
        _ when visit.Opened == Opened.Window => false,
        Result => true,
        > Parcel when visit.IsLeftAlone || visit.Coming == Coming.Morning => false,
        Offer when visit.Opened == Opened.Box && one.ArrivalsWaited < LongWait => false,
        _ when visit.Coming == Coming.Next => one.Kind == Opening,
        _ => visit.LevelsSinceInvitation >= LevelsBefore(one.Kind),
    };

    /// For players who stay at the fair.
    static int LevelsBefore(AnnouncementKind kind) => kind switch
    {
        // The shop has pauses of its own between two offers.
        News or Offer => LevelsBetweenNews,
        Reminder => LevelsBetweenReminders,
        _ => 0,
    };
}
