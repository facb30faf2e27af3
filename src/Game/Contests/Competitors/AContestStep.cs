namespace Fernwick;

/// A contest in the fair: what it shows when the player comes in, and what its sign opens.
public abstract class AContestStep : ALobbyStep
{
    Routine? _opened, _following;

    protected static PlayerView Player => Global.Player!;
    protected static PlayerRecord.ContestData Contests => Player.Contests;

    /// Who has just come to the fair hears by itself only of an end that brings something. After a level, any end is told.
    protected bool MayTellEnd<T>() where T : AUIContestIcon =>
        MaySettle && (Arrival.IsReturn || World.Root.FindAll<T>(false).FirstOrDefault() is not { HasPrize: false });

    /// Behind the end of a contest the next one invites at once: who stays after a level.
    protected bool MayOfferNext => Arrival is { IsReturn: true, GoesOn: false };

    /// What a tap on the sign shows now.
    protected abstract IEnumerator<Wait> ProcessOpen();

    public void OnBtn() => Open(ProcessOpen());

    /// One thing at a time.
    protected void Open(IEnumerator<Wait> steps)
    {
        if (_opened is not { IsRunning: true }) _opened = StartRoutine(Process(steps));
    }

    /// As when the player comes in: nothing else can be touched meanwhile.
    static IEnumerator<Wait> Process(IEnumerator<Wait> steps)
    {
        using var hold = TopDimmer.I.Hold(DIMMER_ID);
        yield return Wait.For(steps);
        while (PopupManager.I.GetStackCount() > 0) yield return Wait.NextFrame;
    }

    /// What invites by itself leads the eye to its sign first.
    protected IEnumerator<Wait> Invite<T>(PopupID popupID, bool isAsked, object? param = null) where T : AUIContestIcon =>
        isAsked ? Show(popupID, param) : ShowNew(World.Root.FindAll<T>(false).FirstOrDefault(), popupID, param, NoteNews);

    /// It has invited the player by itself.
    protected abstract void NoteNews();

    /// Says when the next one begins.
    protected static void ShowClosed(string titleID, string descriptionID, string icon, Func<DateTime, DateTime> findNext)
    {
        var now = ContestManager.SyncedNow;
        PopupManager.I.Push(PopupID.General, new UIGeneral.Param
        {
            title = StringDataManager.I.GetString(titleID), icon = Picture.Get(icon), confirm = StringDataManager.I.GetString("common.button_ok"),
            description = StringDataManager.I.GetString(descriptionID, Formats.GetRemainingTimeFormatInDoubleScore((findNext(now) - now).Ticks)),
        }, DIMMER_ID, hidePrev: true);
    }

    /// Beside what the player does. The signs tell as soon as it is known how the others stand, and when one of them gets on.
    protected void Refresh(AMatching matching)
    {
        matching.Prepare(FetchData.InTheFair, moreUser: true, _ => matching.Fetch(FetchData.InTheFair, _ => ShowOnSigns()));
        _following?.Stop();
        _following = StartRoutine(matching.Follow(ShowOnSigns));
    }

    /// But not while something lies over them that has told the place: it would be another one there.
    void ShowOnSigns()
    {
        if (PopupManager.I.GetStackCount() > 0) return;
        foreach (var sign in World.Root.FindAll<AUIContestIcon>(false)) sign.SetInfo(Global.Player!);
    }

    /// Who has not asked is not kept waiting for a cloud that was away.
    protected static bool IsCloudAway()
    {
        if (ContestManager.IsOffline) Global.ContestManager.AskAgain();
        return ContestManager.IsOffline;
    }

    /// Asks how the others stand, and shows it. Without an answer it says so, if the player has asked.
    protected static IEnumerator<Wait> ProcessShowStandings(AMatching matching, PopupID popupID, bool isAsked = true)
    {
        if (!isAsked && IsCloudAway()) yield break;
        var isKnown = false;
        if (isAsked) yield return matching.Prepare(FetchData.ForPlayer(nameof(AContestStep)), moreUser: true);
        yield return matching.Fetch(FetchData.ForPlayer(nameof(AContestStep)), isDone => isKnown = isDone);
        if (isKnown) yield return Wait.For(Show(popupID));
        else if (isAsked) UIGeneral.ShowOfflinePopup(DIMMER_ID);
    }
}
