namespace Fernwick;

/// <summary>Invitation to a contest. Stays open until the player has a nickname and competitors are found.</summary>
public abstract class AUIContestStart : APopup
{
    const string DimmerID = "AUIContestStart.ProcessReady";

    /// <summary>Time until the invitation ends.</summary>
    protected UICountdown _timer = null!;
    Routine? _ready;

    /// <summary>Seconds until a touch beside the popup can close it, so that the player has seen the invitation.</summary>
    const double SecondsToSee = 1;
    double _seenSince;

    public override bool HearsMargin => CloseAtMarginClick && World.Clock.RealNow >= _seenSince + SecondsToSee;

    protected abstract AMatching Matching { get; }

    /// <summary>False if the contest has closed since the invitation was opened.</summary>
    protected abstract bool IsOpen { get; }

    /// <summary>Tells the player that the contest is closed.</summary>
    protected abstract void ShowClosed();

    /// <summary>Enters the contest with the competitors that were found.</summary>
    protected abstract Wait Enter();

    protected override void OnUIInit() => _timer.Ended += OnEnded;
    protected override void OnEnable() => _seenSince = World.Clock.RealNow;
    protected override void OnUIPush() => Matching.PrepareSearch();

    /// <summary>Closes the invitation when its time is up. If the player is just joining, `ProcessReady` closes it.</summary>
    void OnEnded()
    {
        if (_ready is not { IsRunning: true }) Close();
    }

    void Close()
    {
        Pop();
        ShowClosed();
    }

    protected void OnBtnConfirm()
    {
        if (_ready is not { IsRunning: true }) _ready = StartRoutine(ProcessReady());
    }

    IEnumerator<Wait> ProcessReady()
    {
        using var hold = TopDimmer.I.Hold(DimmerID);
        var isReady = false;
        if (!HasNickName)
        {
            // Look for the cloud first: without it, the player would type a name in vain.
            yield return new CloudQuestion().Ask(FetchData.ForPlayer(DimmerID),
                static (cloud, stop) => cloud.Read(CloudNames.LeagueCollectionID, [], stop), answer => isReady = answer is not null);
            if (!isReady)
            {
                UIGeneral.ShowOfflinePopup(DimmerID);
                yield break;
            }
            PopupManager.I.Push(PopupID.NickName, null, DimmerID);
            while (PopupManager.I.Contains(PopupID.NickName)) yield return Wait.NextFrame;
            if (!HasNickName) yield break;
        }
        yield return Matching.Prepare(FetchData.ForPlayer(DimmerID), false, hasPlayers => isReady = hasPlayers);
        if (!IsOpen) Close();
        else if (isReady) yield return Enter();
        else UIGeneral.ShowOfflinePopup(DimmerID);
    }

    static bool HasNickName => Global.Player!.Contests.HasNickName();

    protected override bool OnPlayAuto(AutoPlayData autoPlayData)
    {
        if (_ready is null) OnBtnConfirm();
        else Pop();
        return true;
    }
}
