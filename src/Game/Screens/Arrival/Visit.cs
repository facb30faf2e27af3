namespace Fernwick;

/// A visit to the fair: the way in which the player has come, and what was shown since. `ArrivalRules` look at nothing else.
public sealed class Visit
{
    public Coming Coming { get; set; }

    /// True after a lost level, and once the player has decided not to leave the game. Until the next level is over, nothing new is then announced:
    /// no opening, news, reminder or offer.
    public bool IsLeftAlone { get; set; }

    /// Levels since an opening, news, a reminder or an offer was shown.
    public int LevelsSinceInvitation { get; set; } = ArrivalRules.LevelsBetweenReminders;

    /// Largest thing that has opened at this arrival: a reward box, or another popup (`Window`). Popups from before the arrival only count as `Box`.
    public Opened Opened { get; set; }

    /// Returns the next visit, when the player comes back from a level.
    public Visit AfterLevel(bool isLost) =>
        new() { Coming = Coming.Level, IsLeftAlone = isLost, LevelsSinceInvitation = LevelsSinceInvitation + 1 };

    /// Called before the contents announce anything. `hasPresent`: the daily bonus is not collected yet; `goesOn`: the player has tapped "Next".
    public void Begin(bool hasPresent, bool goesOn)
    {
        if (Coming == Coming.Title) Coming = hasPresent ? Coming.NewDay : Coming.Start;
        else if (Coming == Coming.NewDay && !hasPresent) Coming = Coming.Morning;
        if (goesOn) Coming = Coming.Next;
        // Popups from before the arrival count as a box, which only keeps offers away.
        if (Opened == Opened.Window) Opened = Opened.Box;
    }

    /// Called when the player taps a button while something may still be shown. Counts as "Next", unless the host has greeted since the last level.
    public void CountAsNext()
    {
        if (Coming is Coming.Start or Coming.Level) Coming = Coming.Next;
    }

    /// Called when an announcement was shown.
    public void Note(AnnouncementKind kind)
    {
        if (kind > AnnouncementKind.Parcel) LevelsSinceInvitation = 0;
        // The host can greet twice on a day. After each greeting, nothing new is announced until the next level.
        if (kind == AnnouncementKind.Greeting && Coming == Coming.Start) Coming = Coming.Morning;
    }
}

/// Ways in which the player can come into the fair.
public enum Coming
{
    /// The game has just started, and `Begin` was not called yet.
    Title,

    /// The first arrival of a day: the host greets, and the daily bonus waits.
    NewDay,

    /// The host has greeted, and no level was played since.
    Morning,

    /// The game was started again, or the player comes from the island or the arena.
    Start,

    /// The player is back from a level, and stays at the fair.
    Level,

    /// The player is on the way to the next level, after "Next" or a tap on another button.
    Next,
}

public enum Opened { Nothing, Box, Window }
