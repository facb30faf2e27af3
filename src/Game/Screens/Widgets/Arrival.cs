namespace Fernwick;

/// What is still welcome at an arrival. Where one of them is, so are those before it.
public enum Welcome { None, Prizes, Invitations, Reminders }

/// What the fair says to who comes in, and how much is too much: prizes come at once, what invites to something new every other level at most,
/// what reminds of something known every fourth. One of them is enough, and after a lost level nobody invites.
public sealed class Arrival
{
    /// Levels from one of them to the next.
    const int BetweenInvitations = 2, BetweenReminders = 4;

    /// Once so many things have opened, prizes have to wait, too. Their signs are there already.
    const int Enough = 2;

    /// Levels since something has invited the player.
    int _calm = BetweenReminders;

    int _opened;
    bool _isQuiet;

    /// The player comes from the title, and has been nowhere else since, nor here when the day began.
    public bool IsNewcomer { get; set; }

    /// After a lost level, and once the player has decided not to leave: until the next level is over.
    public bool IsLeftAlone { get; set; }

    /// The player comes back from a level or another page, not from the start of the game.
    public bool IsReturn { get; set; }

    /// The present of the day is still to come. Offers let it go first.
    public bool IsPresentFirst { get; private set; }

    /// It comes after the first level, or when the player takes it, and all else after that.
    public bool IsBeforePresent { get; private set; }

    public bool HasCompany => _opened > 0;
    public bool HasSaidEnough => IsBeforePresent || _opened >= Enough;

    /// Something has left the player a choice, unlike the box of a prize.
    public bool HasSpoken { get; private set; }

    /// What asks for prizes that leave the player no choice. They come after all others.
    public List<Func<Wait>> InPassing { get; } = [];

    /// All of them in one box.
    public IEnumerator<Wait> HandOver()
    {
        using var box = new SharedBox();
        foreach (var given in InPassing.ConvertAll(static give => give())) yield return given;
        yield return box.Show();
    }

    public void EndLevel(bool isLost) => (_calm, IsLeftAlone) = (_calm + 1, isLost);

    public void BeginDay() => (_calm, IsNewcomer) = (BetweenReminders, false);

    public void Begin(bool hasPresent)
    {
        var isTaken = IsBeforePresent && !hasPresent && !IsReturn;
        IsNewcomer &= !IsReturn;
        (IsPresentFirst, IsBeforePresent) = (hasPresent, hasPresent && IsNewcomer);
        (_opened, _isQuiet, HasSpoken) = (0, true, false);
        InPassing.Clear();
        // Who has just taken it from its sign has been spoken to, as if it had opened by itself.
        if (isTaken) Note(1, isPrize: true);
    }

    /// More is, of what has just opened for the first time, has waited for some arrivals, or has let the present of the day go first.
    public Welcome WelcomeFor(bool isOpening = false, bool hasWaited = false, bool hasMadeRoom = false)
    {
        if (HasSaidEnough || IsLeftAlone && HasCompany) return Welcome.None;
        if (IsLeftAlone) return Welcome.Prizes;
        if (!HasSpoken && _calm >= (hasMadeRoom ? BetweenInvitations : BetweenReminders)) return Welcome.Reminders;
        return isOpening && _calm > 0 || _calm >= BetweenInvitations && (_isQuiet || hasWaited) ? Welcome.Invitations : Welcome.Prizes;
    }

    /// Something has opened, and so many popups of it have left the player a choice.
    public void Note(int choices, bool isPrize = false, bool takesTurns = false, bool comesLast = false)
    {
        _opened += comesLast ? Enough : Math.Max(1, choices);
        if (choices == 0) return;
        HasSpoken = true;
        // Mere news don't follow an offer, nor the end of a race that has led into the next one.
        if (!isPrize) _calm = 0;
        // The day's present leaves room for one of them.
        _isQuiet &= !takesTurns;
    }
}
