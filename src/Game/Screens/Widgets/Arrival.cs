namespace Fernwick;

/// What is still welcome at an arrival. Where one of them is, so are those before it. Debts are how a contest ended, and what else is owed.
public enum Welcome { None, Debts, Prizes, Invitations, Reminders }

/// What the fair says to who comes in, and how much is too much: one thing that leaves the player a choice, and boxes. All else waits for the next
/// arrival. Prizes come at once, what invites to something new every other level at most, what reminds of something known every fourth, and after a
/// lost level nobody invites. Who is off to the next level meets only what is new to them: what they know hands over its prizes in passing, and else
/// stays on its sign until they come to stay.
public sealed partial class Arrival
{
    /// Levels from one of them to the next.
    const int BetweenInvitations = 2, BetweenReminders = 4;

    /// Once so many boxes have opened, prizes have to wait, too. Their signs are there already.
    const int Enough = 2;

    /// Levels since something has invited the player.
    int _calm = BetweenReminders;

    int _opened;

    /// The player comes from the title, and has been nowhere else since, nor here when the day began.
    public bool IsNewcomer { get; set; }

    /// After a lost level, and once the player has decided not to leave: until the next level is over.
    public bool IsLeftAlone { get; set; }

    /// The player comes back from a level or another page, not from the start of the game.
    public bool IsReturn { get; set; }

    /// The player has asked for the next level. One thing at most comes before it: what is new to them, or how a contest ended. What was won flies
    /// by.
    public bool GoesOn { get; private set; }

    /// The next level begins with its card: the player has asked for that.
    public bool WantsCard { get; private set; }

    /// There was a window, be it only a box, and not just something that flew by. Who is off to the next level meets no second one.
    public bool HasOpened { get; set; }

    /// The present of the day is still to come. Offers let it go first.
    public bool IsPresentFirst { get; private set; }

    /// It comes after the first level, or when the player takes it, and all else after that.
    public bool IsBeforePresent { get; private set; }

    /// The day has given its present, and no level was played since. What is new, and offers, come after a level.
    public bool IsMorning { get; private set; }

    /// Who comes back some hours later finds the same calm.
    public void GreetAgain() => IsMorning = true;

    /// Also a box that is still being filled.
    public bool HasCompany => _opened > 0 || InPassing.Count > 0;
    public bool HasSaidEnough => IsBeforePresent || HasSpoken || _opened >= Enough;

    /// Something has left the player a choice, unlike the box of a prize. Nothing else does so until the next arrival.
    public bool HasSpoken { get; set; }

    /// Offers come with the player, and never after they have opened something here.
    public bool IsForOffers { get; set; } = true;

    public void EndLevel(bool isLost) => (_calm, IsLeftAlone, IsForOffers) = (_calm + 1, isLost, true);

    public void BeginDay() => (_calm, IsNewcomer) = (BetweenReminders, false);

    public void Begin(bool hasPresent, bool goesOn = false, bool wantsCard = false)
    {
        GoesOn = goesOn;
        var isTaken = IsBeforePresent && !hasPresent && !IsReturn;
        IsMorning = !IsReturn && (isTaken || IsMorning);
        IsNewcomer &= !IsReturn;
        (IsPresentFirst, IsBeforePresent) = (hasPresent, hasPresent && IsNewcomer);
        (_opened, HasOpened, HasSpoken, WantsCard) = (0, false, false, wantsCard);
        InPassing.Clear();
        // No bill follows it, also when the player has taken it from its sign.
        if (isTaken) Note(hasInvited: false);
    }

    /// More is, of what has just opened for the first time, or has let the present of the day go first.
    public Welcome WelcomeFor(bool isOpening = false, bool hasMadeRoom = false)
    {
        // Nothing but the present lies over the greeting of a day.
        if (HasSpoken || IsBeforePresent || GoesOn && HasOpened) return Welcome.None;
        if (HasSaidEnough || IsLeftAlone && HasCompany || GoesOn && !isOpening) return Welcome.Debts;
        if (IsLeftAlone || IsMorning) return Welcome.Prizes;
        if (_calm >= (hasMadeRoom ? BetweenInvitations : BetweenReminders)) return Welcome.Reminders;
        return isOpening && _calm > 0 || _calm >= BetweenInvitations ? Welcome.Invitations : Welcome.Prizes;
    }

    /// Something has opened. After a prize, the next arrival is free for what is new.
    public void Note(bool hasInvited)
    {
        _opened++;
        if (hasInvited) _calm = 0;
    }
}
