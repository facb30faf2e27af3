using static Fernwick.AnnouncementKind;

namespace Fernwick;

/// <summary>Decides what is shown next to a player who has come into the fair. `docs/arrival.md` explains the rules by an example.</summary>
public static class ArrivalRules
{
    public const int LevelsBetweenNews = 2, LevelsBetweenReminders = 4;

    /// <summary>News, reminders and offers have waited long if they could not be shown at this many arrivals in a row. They then come before a prize
    /// that can also be handed over without a popup, and an offer may open even after a box. Each start of the game counts anew.</summary>
    public const int LongWait = 4;

    /// <summary>Returns what is shown next, or null if everything has to wait for another arrival.</summary>
    public static Announcement? ChooseNext(IEnumerable<Announcement> waiting, Visit visit)
    {
        var welcome = waiting.Where(one => IsWelcome(one, visit)).ToArray();
        if (Array.Exists(welcome, static one => one.IsChest || one.Kind == Opening || one.Kind > Opening && one.ArrivalsWaited >= LongWait))
            welcome = Array.FindAll(welcome, one => one.Kind != Prize || !Array.Exists(welcome, other => IsParcelOf(other, one)));
        return welcome.OrderBy(static one => one.Kind == Reminder || one.Kind == Offer && one.ArrivalsWaited >= LongWait ? News : one.Kind)
            .ThenByDescending(static one => one.ArrivalsWaited).ThenBy(static one => one.Kind).FirstOrDefault();
    }

    /// <summary>True if `parcel` hands over the same prize without a popup. The only popup of this arrival can then show something else.</summary>
    static bool IsParcelOf(Announcement parcel, Announcement prize) => parcel.Kind == Parcel && parcel.Speaker == prize.Speaker;

    public static bool IsWelcome(Announcement one, Visit visit) => one.ArrivalsWaited >= one.Patience && one.Kind switch
    {
        Service or Greeting or Parcel => true,
        _ when visit.Coming == Coming.NewDay => false,
        // At most one popup opens between two levels, besides boxes.
        _ when visit.Opened == Opened.Window => false,
        Result => true,
        > Parcel when visit.IsLeftAlone || visit.Coming == Coming.Morning => false,
        Offer when visit.Opened == Opened.Box && one.ArrivalsWaited < LongWait => false,
        _ when visit.Coming == Coming.Next => one.Kind == Opening,
        _ => visit.LevelsSinceInvitation >= LevelsBefore(one.Kind),
    };

    /// <summary>Returns the number of levels that must follow the last opening, news, reminder or offer before this kind is shown.</summary>
    static int LevelsBefore(AnnouncementKind kind) => kind switch
    {
        // The shop has pauses of its own between two offers.
        News or Offer => LevelsBetweenNews,
        Reminder => LevelsBetweenReminders,
        _ => 0,
    };
}
