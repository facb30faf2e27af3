namespace Fernwick;

/// <summary>Announces what a content has to show when the player comes into the fair.
/// Each subclass stands in `UI/Screens/Lobby/Arrival`, or on an icon of the fair.</summary>
public abstract class ALobbyStep : Component
{
    /// <summary>ID of the hold on `TopDimmer` that blocks touches on the fair during an arrival.
    /// Popups that the steps open pause this hold.</summary>
    public const string DimmerID = "ProcessUpdateInfo";

    Routine? _telling;

    /// <summary>The current visit, with the way in which the player has come.</summary>
    protected internal Visit Visit { get; set; } = new();

    /// <summary>Content of this step, or `None`. The step announces nothing before the content is open.</summary>
    public ContentsOpenType Opens { get; set; }

    /// <summary>True if the step may also open popups in the arena, and between two levels of the carnival.
    /// All other steps only announce parcels there.</summary>
    public bool InArena { get; set; }

    /// <summary>Earlier arrivals in a row at which the step had something to show, but could not show it; -1 if it has nothing.</summary>
    internal int ArrivalsWaited { get; set; } = -1;

    /// <summary>Called at each arrival before anything is shown. Updates the values that `Announce` reads,
    /// and does all work that needs no popup.</summary>
    public virtual IEnumerator<Wait> Prepare()
    {
        yield break;
    }

    /// <summary>Returns what could be shown now. Called again after each popup, so it changes nothing.</summary>
    protected virtual IEnumerable<Announcement> Announce(PlayerView player) => [];

    /// <summary>Returns the announcements of this step. None if the content is not open yet, or after an error,
    /// which doesn't stop the other steps.</summary>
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

    /// <summary>True once the player has met the content of this step.</summary>
    protected bool IsMet => HasMet(Opens);
    protected static bool HasMet(ContentsOpenType contents) => Global.Notes!.toldContents.Contains(contents);

    /// <summary>Levels for which a content that has opened is introduced as an `Opening`. After that, its introduction is `News`.</summary>
    const int LevelsOfOpening = 10;

    /// <summary>True if the content has opened lately, and the player has not met it.</summary>
    protected static bool IsOpening(ContentsOpenType contents) =>
        !HasMet(contents) && Global.Player!.Level - DataManager.I.GetContentsOpenLevel(contents) <= LevelsOfOpening;

    /// <summary>Returns the announcement that introduces a content: an `Opening` if it has opened lately, else `News`.</summary>
    protected static Announcement Introduce(ContentsOpenType contents, Func<IEnumerator<Wait>> show, AUILobbyIcon? icon = null) =>
        new(IsOpening(contents) ? AnnouncementKind.Opening : AnnouncementKind.News, show) { Icon = icon, Introduces = contents };

    /// <summary>Returns the announcement of a `Parcel`. `giver`: picture of its giver; null for the icon of the content.</summary>
    protected Announcement HandOver(Func<Wait> give, Picture? giver = null)
    {
        return new(AnnouncementKind.Parcel, Process) { Giver = giver ?? Icon };

        IEnumerator<Wait> Process()
        {
            yield return give();
        }
    }

    Picture? Icon => Opens != ContentsOpenType.None && DataManager.I.FindContentsOpenData(Opens) is { icon: not "" and var icon }
        ? Picture.Get(icon) : null;

    /// <summary>Opens a bubble beside an icon, once nothing else is shown. One bubble at a time is open. If the player goes to a level before that,
    /// the bubble opens at another arrival.</summary>
    protected void TellBeside(Component icon, Action tell)
    {
        _telling?.Stop();
        _telling = StartRoutine(Process());

        IEnumerator<Wait> Process()
        {
            const float BetweenLooks = 0.2f;
            // Look in every frame: on the way to the next level, the fair waits only for bubbles that are open already.
            while (true)
            {
                yield return Wait.NextFrame;
                if (!LobbyState.IsClear || !icon.Node.IsActive) continue;
                if (World.Root.Find<UIBubble>(false) is null) break;
                yield return Wait.Seconds(BetweenLooks);
            }
            tell();
        }
    }

    /// <summary>Opens a popup. Waits until this popup, and all others that it has led to, are closed.
    /// A touch beside the popup doesn't close it.</summary>
    public static IEnumerator<Wait> Show(PopupID popupID, object? param = null)
    {
        PopupManager.I.Push(popupID, param, DimmerID, comesByItself: true);
        while (PopupManager.I.GetStackCount() > 0) yield return Wait.NextFrame;
    }

    /// <summary>Does the same as `Show` for a popup that only informs: a touch on it closes it, unless it hits a button or drags something.</summary>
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

    /// <summary>True if the player touches the popup, but no button in it.
    /// False while a lesson explains the popup, because the touch is for the lesson then.</summary>
    static bool IsTouchedAside(APopup popup) => popup.World.Input.WentDown && !UIManager.IsDimmerEnabled() && !BehaviorTreeManager.I.IsShowing
        && popup.World.Pointer.Press is { Dragged: null, Over: { } over } && over.Node.IsBelow(popup.Node) && over.Node.FindUp<UIButton>() is null;
}
