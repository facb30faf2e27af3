namespace Fernwick;

/// What a content has to show when the player comes into the fair. Steps take turns, in the order of UI/Screens/Lobby/Arrival; the
/// next one begins when no popup is open any more.
public abstract class ALobbyStep : Component
{
    /// Keeps the player's hands off the fair meanwhile, but for the popups that steps open.
    public const string DIMMER_ID = "ProcessUpdateInfo";

    /// The player comes back from a level or another page, not from the start of the game.
    public bool IsReturn { get; internal set; }

    /// The present of the day comes after the first level, or when the player takes it.
    public bool IsBeforePresent { get; internal set; }

    /// It comes then, or at this arrival: offers let it go first.
    public bool IsPresentFirst { get; internal set; }

    /// Others have shown enough for once, or the day has yet to give its present. Also a prize waits for the next time then; its sign is there
    /// already.
    public bool IsCrowded { get; internal set; }

    /// Something else has opened already. Offers, and how a contest stands, wait for a quieter moment; their signs are there already.
    public bool HasCompany { get; internal set; }

    /// What is new may show itself: nobody else has spoken, and some levels have passed since the last invitation. Only what has just opened for
    /// the first time comes at once.
    public bool MayInvite { get; internal set; }

    /// The same for what the player knows already, such as an offer: that comes more rarely.
    public bool MayRemind { get; internal set; }

    /// It may have to wait, and then comes before those of its kind that have waited less.
    public bool TakesTurns { get; set; }

    /// The player is in the middle of it, and goes on there at once: the others only hand over what is left, and speak another time.
    public virtual bool IsUnderWay => false;

    /// What it introduces: as soon as that is open, also to who is off to the next level.
    public virtual ContentsOpenType Opens { get; set; }

    /// That is open, and has yet to show itself.
    internal bool HasOpening => Opens != ContentsOpenType.None && Global.Player?.IsOpenContents(Opens) is true
        && !Global.Notes!.toldContents.Contains(Opens);

    /// Arrivals since it could last say all that it had to.
    internal int Waits { get; set; }

    /// Arrivals that it lets pass for who is off to the next level.
    public virtual int Patience => HasOpening ? 0 : TakesTurns ? 4 : int.MaxValue;

    /// Something has ended that the player took part in: that is told before any news.
    public virtual bool HasResult => false;

    /// Something waits to be taken. That, too, comes before news, and is no invitation.
    public virtual bool HasPrize => HasResult;

    /// What can wait for a moment when nobody else speaks: offers, and messages that pass by themselves.
    public bool ComesLast { get; set; }

    /// It let the present of the day go first. After that its turn comes before mere news, for which no arrival may be quiet enough.
    public bool HasMadeRoom { get; protected set; }

    /// Also for those who come back into the arena. All else waits until they are in the fair again.
    public bool InArena { get; set; }

    public abstract IEnumerator<Wait> Process();

    /// Opens a popup, and waits until the player has closed it and all that it has led to.
    protected static IEnumerator<Wait> Show(PopupID popupID, object? param = null)
    {
        PopupManager.I.Push(popupID, param, DIMMER_ID);
        while (PopupManager.I.GetStackCount() > 0) yield return Wait.NextFrame;
    }

    /// The same for something new: its sign arrives first.
    protected static IEnumerator<Wait> ShowNew(AUILobbyIcon? icon, PopupID popupID, object? param = null)
    {
        icon?.SetInfo(Global.Player!);
        if (icon is { Node.IsActive: true }) yield return icon.Sign.Arrive();
        yield return Wait.For(Show(popupID, param));
    }
}
