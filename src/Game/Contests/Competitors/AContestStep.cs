namespace Fernwick;

/// <summary>Shows a contest in the fair: by itself when the player arrives, and when its icon is tapped.</summary>
public abstract class AContestStep : ALobbyStep
{
    Routine? _opened, _following;

    protected static PlayerView Player => Global.Player!;
    protected static PlayerRecord.ContestData Contests => Player.Contests;

    /// <summary>True if the player has come from a level and doesn't go on to the next one.
    /// Only then may the next contest be offered right after the result of the last one.</summary>
    protected bool MayOfferNext => Visit.Coming == Coming.Level;

    /// <summary>Shows what a tap on the icon opens at this stage of the contest.</summary>
    protected abstract IEnumerator<Wait> ProcessOpen();

    public void OnBtn() => Open(ProcessOpen());

    /// <summary>Runs the steps, unless earlier ones still run.</summary>
    protected void Open(IEnumerator<Wait> steps)
    {
        if (_opened is not { IsRunning: true }) _opened = StartRoutine(Process(steps));
    }

    /// <summary>Blocks touches on the fair until all popups are closed.</summary>
    static IEnumerator<Wait> Process(IEnumerator<Wait> steps)
    {
        using var hold = TopDimmer.I.Hold(DimmerID);
        yield return Wait.For(steps);
        while (PopupManager.I.GetStackCount() > 0) yield return Wait.NextFrame;
    }

    /// <summary>Opens the invitation. `isAsked`: true if the player has tapped the icon. If not, `NoteNews` is called.</summary>
    protected IEnumerator<Wait> Invite(PopupID popupID, bool isAsked)
    {
        if (!isAsked) NoteNews();
        return Show(popupID);
    }

    /// <summary>Notes that the invitation has opened by itself, so that it does so only once.</summary>
    protected abstract void NoteNews();

    /// <summary>Tells the player when the next contest begins.</summary>
    protected static void ShowClosed(string titleID, string descriptionID, string icon, Func<DateTime, DateTime> findNext)
    {
        var now = ContestManager.SyncedNow;
        PopupManager.I.Push(PopupID.General, new UIGeneral.Param
        {
            title = StringDataManager.I.GetString(titleID), icon = Picture.Get(icon), confirm = StringDataManager.I.GetString("common.button_ok"),
            description = StringDataManager.I.GetString(descriptionID, Formats.GetRemainingTimeFormatInDoubleScore((findNext(now) - now).Ticks)),
        }, DimmerID, hidePrev: true);
    }

    /// <summary>Updates the standings and the icons in the background, and again each time an invented player has won something.</summary>
    protected void Refresh(AMatching matching)
    {
        matching.Prepare(FetchData.InTheFair, moreUser: true, _ => matching.Fetch(FetchData.InTheFair, _ => ShowOnIcons()));
        _following?.Stop();
        _following = StartRoutine(matching.Follow(ShowOnIcons));
    }

    /// <summary>Updates the icons of the contests. Does nothing while a popup is open,
    /// because the icons would then show another place than the popup.</summary>
    void ShowOnIcons()
    {
        if (PopupManager.I.GetStackCount() > 0) return;
        foreach (var icon in World.Root.FindAll<AUIContestIcon>(false)) icon.SetInfo(Global.Player!);
    }

    /// <summary>True if the cloud didn't answer the last question. In that case, asks again in the background:
    /// a player who has tapped nothing needn't wait.</summary>
    protected static bool IsCloudAway()
    {
        if (ContestManager.IsOffline) Global.ContestManager.WaitForCloud();
        return ContestManager.IsOffline;
    }

    /// <summary>Asks for the standings and opens the popup that shows them.
    /// If there is no answer, says so only to a player who has asked (`isAsked`).</summary>
    protected static IEnumerator<Wait> ProcessShowStandings(AMatching matching, PopupID popupID, bool isAsked = true)
    {
        if (!isAsked && IsCloudAway()) yield break;
        var isKnown = false;
        if (isAsked) yield return Wait.For(matching.Renew(nameof(AContestStep), isDone => isKnown = isDone));
        else yield return matching.Fetch(FetchData.ForPlayer(nameof(AContestStep)), isDone => isKnown = isDone);
        if (isKnown) yield return Wait.For(Show(popupID));
        else if (isAsked) UIGeneral.ShowOfflinePopup(DimmerID);
    }
}
