namespace Fernwick;

/// Shows a contest in the fair: by itself when the player arrives, and when its icon is tapped.
public abstract class AContestStep : ALobbyStep
{
    Routine? _opened, _following;

    protected static PlayerView Player => Global.Player!;
    protected static PlayerRecord.ContestData Contests => Player.Contests;

    /// True if the player has come from a level and doesn't go on to the next one. Only then may the next contest be offered right after the result
    /// of the last one.
    protected bool MayOfferNext => Visit.Coming == Coming.Level;

    /// Shows what a tap on the icon opens at this stage of the contest.
    protected abstract IEnumerator<Wait> ProcessOpen();

    public void OnBtn() => Open(ProcessOpen());

    /// Runs the steps, unless earlier ones still run.
    protected void Open(IEnumerator<Wait> steps)
    {
        if (_opened is not { IsRunning: true }) _opened = StartRoutine(Process(steps));
    }

    /// Blocks touches on the fair until all popups are closed.
    static IEnumerator<Wait> Process(IEnumerator<Wait> steps)
    {
        using var hold = TopDimmer.I.Hold(DimmerID);
        yield return Wait.For(steps);
        while (PopupManager.I.GetStackCount() > 0) yield return Wait.NextFrame;
    }

    /// Opens the invitation. `isAsked`: true if the player has tapped the icon. If not, `NoteNews` is called.
    protected IEnumerator<Wait> Invite(PopupID popupID, bool isAsked)
    {
        if (!isAsked) NoteNews();
        return Show(popupID);
    }

    /// Notes that the invitation has opened by itself, so that it does so only once.
    protected abstract void NoteNews();

    /// Tells the player when the next contest begins.
    protected static void ShowClosed(string titleID, string descriptionID, string icon, Func<DateTime, DateTime> findNext)
    {
        var now = ContestManager.SyncedNow;
        PopupManager.I.Push(PopupID.General, new UIGeneral.Param
        {
            title = StringDataManager.I.GetString(titleID), icon = Picture.Get(icon), confirm = StringDataManager.I.GetString("common.button_ok"),
            description = StringDataManager.I.GetString(descriptionID, Formats.GetRemainingTimeFormatInDoubleScore((findNext(now) - now).Ticks)),
        }, DimmerID, hidePrev: true);
    }

    /// Updates the standings and the icons in the background, and again each time an invented player has won something.
    protected void Refresh(AMatching matching)
    {
        matching.Prepare(FetchData.InTheFair, moreUser: true, _ => matching.Fetch(FetchData.InTheFair, _ => ShowOnIcons()));
        _following?.Stop();
        _following = StartRoutine(matching.Follow(ShowOnIcons));
    }

    /// Updates the icons of the contests. Does nothing while a popup is open, because the icons would then show another place than the popup.
    void ShowOnIcons()
    {
        if (PopupManager.I.GetStackCount() > 0) return;
        foreach (var icon in World.Root.FindAll<AUIContestIcon>(false)) icon.SetInfo(Global.Player!);
    }

    /// True if the cloud didn't answer the last question. In that case, asks again in the background: a player who has tapped nothing needn't wait.
    protected static bool IsCloudAway()
    {
        if (ContestManager.IsOffline) Global.ContestManager.WaitForCloud();
        return ContestManager.IsOffline;
    }

    /// Asks for the standings and opens the popup that shows them. If there is no answer, says so only to a player who has asked (`isAsked`).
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
