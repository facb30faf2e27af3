namespace Fernwick;

/// What a content has to show when the player comes into the fair. A line in `UI/Screens/Lobby/Arrival` adds it.
public abstract class ALobbyStep : Component
{
    /// Blocks touches on the fair while something is shown, but for the popups that steps open.
    public const string DimmerID = "ProcessUpdateInfo";

    Routine? _telling;

    /// How the player has come.
    protected internal Visit Visit { get; set; } = new();

    /// The content of this step: nothing is announced before it is open.
    public ContentsOpenType Opens { get; set; }

    /// True if it is also asked in the arena. All others only hand over their parcels there.
    public bool InArena { get; set; }

    /// Arrivals at which it had something to show before this one; -1 if it has nothing.
    internal int ArrivalsWaited { get; set; } = -1;

    /// Called at each arrival before anything is shown: brings up to date what `Announce` looks at, and does what needs no window.
    public virtual IEnumerator<Wait> Prepare()
    {
        yield break;
    }

    /// Returns what could be shown now. Called again after each window, so it changes nothing.
    protected virtual IEnumerable<Announcement> Announce(PlayerView player) => [];

    /// Returns nothing if the content is not open yet, or fails: an error of one content doesn't stop the others.
    internal Announcement[] Ask()
    {
        if (!Node.IsActive || Global.Player is not { } player || Opens != ContentsOpenType.None && !player.IsOpenContents(Opens)) return [];
        try
        {
            var waited = Math.Max(0, ArrivalsWaited);
            return [.. Announce(player).Select(one => one with { Speaker = this, ArrivalsWaited = one.ArrivalsWaited + waited })];
        }
        catch (Exception e)
        {
            Log.Error("Arrival", $"{GetType().Name} can't say what it has to show.", e);
            return [];
        }
    }

    /// True once the player has met the content of this step.
    protected bool IsMet => HasMet(Opens);
    protected static bool HasMet(ContentsOpenType contents) => Global.Notes!.toldContents.Contains(contents);

    /// Levels after which a content is no opening any more: a player who has come so far without it doesn't wait for it.
    const int LevelsOfOpening = 10;

    /// True if the content has opened lately, and the player has not met it.
    protected static bool IsOpening(ContentsOpenType contents) =>
        !HasMet(contents) && Global.Player!.Level - DataManager.I.GetContentsOpenLevel(contents) <= LevelsOfOpening;

    /// Returns an opening for a content that has just opened, and else news.
    protected static Announcement Introduce(ContentsOpenType contents, Func<IEnumerator<Wait>> show, AUILobbyIcon? icon = null) =>
        new(IsOpening(contents) ? AnnouncementKind.Opening : AnnouncementKind.News, show) { Icon = icon, Introduces = contents };

    /// Returns a prize that leaves the player no choice, with the icon of the content if it has no other `giver`.
    protected Announcement HandOver(Func<Wait> give, Picture? giver = null)
    {
        return new(AnnouncementKind.Parcel, Process) { Giver = giver ?? Sign };

        IEnumerator<Wait> Process()
        {
            yield return give();
        }
    }

    Picture? Sign => Opens != ContentsOpenType.None && DataManager.I.FindContentsOpenData(Opens) is { icon: not "" and var icon }
        ? Picture.Get(icon) : null;

    /// Opens a bubble beside an icon, once nothing else is shown. One bubble at a time is open. If the player goes on to a level before, it opens at
    /// another arrival.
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

    /// Opens a popup, and waits until the player has closed it and all that it has led to. A tap beside its button doesn't decline.
    public static IEnumerator<Wait> Show(PopupID popupID, object? param = null)
    {
        PopupManager.I.Push(popupID, param, DimmerID, comesByItself: true);
        while (PopupManager.I.GetStackCount() > 0) yield return Wait.NextFrame;
    }

    /// The same for a popup that only informs: a touch anywhere closes it, unless it chooses something there or takes hold of a list.
    protected static IEnumerator<Wait> ShowNews(PopupID popupID, object? param = null)
    {
        PopupManager.I.Push(popupID, param, DimmerID, comesByItself: true);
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
}
