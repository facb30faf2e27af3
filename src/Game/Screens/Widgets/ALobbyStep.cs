namespace Fernwick;

/// What a content has to show when the player comes into the fair. Steps take turns, in the order of UI/Screens/Lobby/Arrival; the
/// next one begins when no popup is open any more.
public abstract class ALobbyStep : Component
{
    /// Keeps the player's hands off the fair meanwhile, but for the popups that steps open.
    public const string DIMMER_ID = "ProcessUpdateInfo";

    /// Arrivals after which somebody who always goes on at once hears of what has opened.
    const int LongWait = 2;

    /// Arrivals after which even somebody who always goes on at once gets a prize.
    protected const int LongWaitForPrize = 4;

    Welcome _welcome;
    Routine? _telling;

    /// What this one is like.
    protected Arrival Arrival { get; private set; } = null!;

    /// As soon as something has left the player a choice, also of this one, nothing else is until the next arrival.
    Welcome StillWelcome => Arrival.HasSpoken ? Welcome.None : _welcome;

    /// What the player is owed, such as how a contest ended, may be told, also to who is off to a level.
    protected bool MaySettle => StillWelcome >= Welcome.Debts;

    /// Others have shown enough for once, or the player is off to a level. Also a prize waits for the next time then; its sign is there already.
    protected bool IsCrowded => StillWelcome < Welcome.Prizes;

    /// What is new may show itself.
    protected bool MayInvite => StillWelcome >= Welcome.Invitations;

    /// So may another contest or carnival, but not to who has just come to the fair: the player knows where its sign is.
    protected bool MayOfferAnother => MayInvite && (Arrival.IsReturn || HasOpening);

    /// So may what the player knows already, such as an offer.
    protected bool MayRemind => StillWelcome >= Welcome.Reminders;

    /// Something else has opened already. Offers, and how a contest stands, wait for a quieter moment; their signs are there already.
    protected bool HasCompany { get; private set; }

    /// It may have to wait, and then comes before those of its kind that have waited less.
    public bool TakesTurns { get; set; }

    /// The player is in the middle of it, and goes on there at once: the others only hand over what is left, and speak another time.
    public virtual bool IsUnderWay => false;

    /// What it introduces: as soon as that is open, or some arrivals later to who is off to the next level.
    public virtual ContentsOpenType Opens { get; set; }

    /// That is open, and has yet to show itself.
    internal bool HasOpening => Opens != ContentsOpenType.None && IsOpen && !Global.Notes!.toldContents.Contains(Opens);

    /// Levels after which its sign has been there long enough: it no longer keeps anybody from the next one.
    const int LevelsOfNews = 10;

    bool IsNewOnTheWay => HasOpening && Global.Player!.Level - DataManager.I.GetContentsOpenLevel(Opens) <= LevelsOfNews;

    /// Before that it waits for nothing.
    public virtual bool IsOpen => Opens == ContentsOpenType.None || Global.Player?.IsOpenContents(Opens) is true;

    /// Arrivals since it could last say all that it had to.
    internal int Waits { get; set; }

    /// Arrivals that it lets pass for who is off to the next level.
    public virtual int Patience => HasOpening ? LongWait : TakesTurns && HasPrize ? LongWaitForPrize : int.MaxValue;

    /// Something has ended that the player took part in: that is told before any news.
    public virtual bool HasResult => false;

    /// Something waits to be taken. That, too, comes before news, and is no invitation.
    public virtual bool HasPrize => HasResult;

    /// A prize that is worth a look: it waits for who comes to stay. Others can be handed over in passing.
    public virtual bool HasFeast => false;

    /// It opens something of its own, and nothing of it lies in the box of prizes: that comes first.
    public virtual bool FollowsBox => false;

    /// What can wait for a moment when nobody else speaks: offers, and messages that pass by themselves.
    public bool ComesLast { get; set; }

    /// It let the present of the day go first. After that its turn comes before mere news, for which no arrival may be quiet enough.
    public bool HasMadeRoom { get; protected set; }

    /// Also for those who come back into the arena. All else waits until they are in the fair again.
    public bool InArena { get; set; }

    /// Its turn has come. Who is off to a level hears only what can't wait.
    internal void Begin(Arrival arrival, bool isHurried)
    {
        (Arrival, HasCompany) = (arrival, isHurried || arrival.HasCompany);
        _welcome = isHurried ? Welcome.Debts : arrival.WelcomeFor(arrival.GoesOn ? IsNewOnTheWay : HasOpening, HasMadeRoom);
        if (MayInvite) Waits = 0;
    }

    /// The player has set off to a level meanwhile: what has not opened yet can wait, too.
    internal void Hurry() => (HasCompany, _welcome) = (true, Welcome.Debts);

    public abstract IEnumerator<Wait> Process();

    /// Hands something over, or begins the next task, without a popup of its own: also for who comes out of a level to another place than the fair.
    public virtual bool GoesOnAnywhere => false;

    /// For who has won a level and goes on where it leads back to: what was done makes room for what is next, and its prizes come together, with
    /// what levels have brought.
    public static IEnumerator<Wait> ProcessElsewhere(Arrival? last = null)
    {
        // In the arena an arrival holds it already. A popup interrupts one hold: below a second one, nobody could close it.
        using var dimmer = TopDimmer.I.Contains(DIMMER_ID) ? null : TopDimmer.I.Hold(DIMMER_ID);
        var arrival = new Arrival();
        if (last is not null) arrival.TakeGains(last);
        foreach (var step in World.Current.Root.FindAll<ALobbyStep>(false).Where(static step => step.GoesOnAnywhere))
        {
            step.Begin(arrival, isHurried: true);
            yield return step.StartRoutine(step.Process());
        }
        yield return Wait.For(arrival.HandOver());
    }

    /// A prize that leaves the player no choice: it comes together with those of the others.
    protected void HandOver(Func<Wait> give, Picture? giver = null) => Arrival.InPassing.Add((giver ?? Sign, give));

    /// As the fair announces it.
    Picture? Sign => Opens != ContentsOpenType.None && DataManager.I.FindContentsOpenData(Opens) is { icon: not "" and var icon }
        ? Picture.Get(icon) : null;

    /// In a bubble beside a sign, while the player does what they like: one at a time speaks. Who goes on to a level before that hears it another
    /// time.
    protected void TellBeside(Component sign, Action tell)
    {
        _telling?.Stop();
        _telling = StartRoutine(Process());

        IEnumerator<Wait> Process()
        {
            const float BetweenLooks = 0.2f;
            // At once when the way is free: the card of the next level waits for who speaks, and for nobody else.
            while (true)
            {
                yield return Wait.NextFrame;
                if (!LobbyState.IsClear || !sign.Node.IsActive) continue;
                if (World.Root.Find<UIBubble>(false) is null) break;
                yield return Wait.Seconds(BetweenLooks);
            }
            tell();
        }
    }

    /// Opens a popup, and waits until the player has closed it and all that it has led to. So are invitations shown: whoever misses their button
    /// doesn't decline.
    public static IEnumerator<Wait> Show(PopupID popupID, object? param = null)
    {
        PopupManager.I.Push(popupID, param, DIMMER_ID, comesByItself: true);
        while (PopupManager.I.GetStackCount() > 0) yield return Wait.NextFrame;
    }

    /// The same for what only informs: a touch anywhere closes it, unless it chooses something there or takes hold of a list.
    protected static IEnumerator<Wait> ShowNews(PopupID popupID, object? param = null)
    {
        PopupManager.I.Push(popupID, param, DIMMER_ID, comesByItself: true);
        var news = PopupManager.I.GetCurrPopupData();
        while (PopupManager.I.GetStackCount() > 0)
        {
            if (PopupManager.I.GetCurrPopupData() == news && news?.Popup is { TakesTouches: true } popup && IsTouchedAside(popup)) popup.OnBtnClose();
            yield return Wait.NextFrame;
        }
    }

    /// While the host explains it, a touch answers him.
    static bool IsTouchedAside(APopup popup) => popup.World.Input.WentDown && !UIManager.IsDimmerEnabled() && !BehaviorTreeManager.I.IsShowing
        && popup.World.Pointer.Press is { Dragged: null, Over: { } over } && over.Node.IsBelow(popup.Node) && over.Node.FindUp<UIButton>() is null;

    /// Invites to something new: its sign arrives first. Who sets off to a level meanwhile hears of it another time.
    /// `note` keeps that it has opened.
    protected IEnumerator<Wait> ShowNew(AUILobbyIcon? icon, PopupID popupID, object? param = null, Action? note = null)
    {
        var wasInvited = MayInvite;
        PageManager.I.LiftCurtain();
        icon?.SetInfo(Global.Player!);
        if (icon is { Node.IsActive: true }) yield return icon.Sign.Arrive();
        if (wasInvited && !MayInvite) yield break;
        note?.Invoke();
        yield return Wait.For(Show(popupID, param));
    }
}
