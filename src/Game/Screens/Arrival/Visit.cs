namespace Fernwick;

/// <summary>A visit to the fair: the way in which the player has come, and what was shown since. `ArrivalRules` look at nothing else.</summary>
public sealed class Visit
{
    public Coming Coming { get; set; }

    /// <summary>True after a lost level, and once the player has decided not to leave the game. Until the next level is over, nothing new is then
    /// announced: no opening, news, reminder or offer.</summary>
    public bool IsLeftAlone { get; set; }

    /// <summary>Levels since an opening, news, a reminder or an offer was shown.</summary>
    public int LevelsSinceInvitation { get; set; } = ArrivalRules.LevelsBetweenReminders;

    /// <summary>Largest thing that has opened at this arrival: a reward box, or another popup (`Window`).
    /// Popups from before the arrival only count as `Box`.</summary>
    public Opened Opened { get; set; }

    /// <summary>Returns the next visit, when the player comes back from a level.</summary>
    public Visit AfterLevel(bool isLost) =>
        new() { Coming = Coming.Level, IsLeftAlone = isLost, LevelsSinceInvitation = LevelsSinceInvitation + 1 };

    /// <summary>Called before the contents announce anything. `hasPresent`: the daily bonus is not collected yet; `goesOn`:
    /// the player has tapped "Next".</summary>
    public void Begin(bool hasPresent, bool goesOn)
    {
        if (Coming == Coming.Title) Coming = hasPresent ? Coming.NewDay : Coming.Start;
        else if (Coming == Coming.NewDay && !hasPresent) Coming = Coming.Morning;
        if (goesOn) Coming = Coming.Next;
        // Popups from before the arrival count as a box, which only keeps offers away.
        if (Opened == Opened.Window) Opened = Opened.Box;
    }

    /// <summary>Called when the player taps a button while something may still be shown.
    /// Counts as "Next", unless the host has greeted since the last level.</summary>
    public void CountAsNext()
    {
        if (Coming is Coming.Start or Coming.Level) Coming = Coming.Next;
    }

    /// <summary>Called when an announcement was shown.</summary>
    public void Note(AnnouncementKind kind)
    {
        if (kind > AnnouncementKind.Parcel) LevelsSinceInvitation = 0;
        // The host can greet twice on a day. After each greeting, nothing new is announced until the next level.
        if (kind == AnnouncementKind.Greeting && Coming == Coming.Start) Coming = Coming.Morning;
    }
}

/// <summary>Ways in which the player can come into the fair.</summary>
public enum Coming
{
    /// <summary>The game has just started, and `Begin` was not called yet.</summary>
    Title,

    /// <summary>The first arrival of a day: the host greets, and the daily bonus waits.</summary>
    NewDay,

    /// <summary>The host has greeted, and no level was played since.</summary>
    Morning,

    /// <summary>The game was started again, or the player comes from the island or the arena.</summary>
    Start,

    /// <summary>The player is back from a level, and stays at the fair.</summary>
    Level,

    /// <summary>The player is on the way to the next level, after "Next" or a tap on another button.</summary>
    Next,
}

public enum Opened { Nothing, Box, Window }
