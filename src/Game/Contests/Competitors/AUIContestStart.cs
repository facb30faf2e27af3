namespace Fernwick;

/// Invites to a contest. Who takes part needs a name and others to play with; without them it stays open.
public abstract class AUIContestStart : APopup
{
    const string DIMMER_ID = "AUIContestStart.ProcessReady";

    /// Until it ends.
    protected UICountdown _timer = null!;
    Routine? _ready;

    /// An invitation can be closed beside it, also one that has come by itself: its sign still invites. But a hasty hand has to see it first.
    const double SecondsToSee = 1;
    double _seenSince;

    public override bool HearsMargin => CloseAtMarginClick && World.Clock.RealNow >= _seenSince + SecondsToSee;

    protected abstract AMatching Matching { get; }

    /// The invitation may have been open for longer than the contest.
    protected abstract bool IsOpen { get; }

    /// Tells that it is over.
    protected abstract void ShowClosed();

    /// Enters the contest with those who were found.
    protected abstract Wait Enter();

    protected override void OnUIInit() => _timer.Ended += OnEnded;
    protected override void OnEnable() => _seenSince = World.Clock.RealNow;
    protected override void OnUIPush() => Matching.ThinkAhead();

    /// It has nothing to invite to any more. Who is just joining in is told so afterwards.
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
        using var hold = TopDimmer.I.Hold(DIMMER_ID);
        if (!HasNickName)
        {
            PopupManager.I.Push(PopupID.NickName, null, DIMMER_ID);
            while (PopupManager.I.Contains(PopupID.NickName)) yield return Wait.NextFrame;
            if (!HasNickName) yield break;
        }
        var isReady = false;
        yield return Matching.Prepare(FetchData.ForPlayer(DIMMER_ID), false, hasPlayers => isReady = hasPlayers);
        if (!IsOpen) Close();
        else if (isReady) yield return Enter();
        else UIGeneral.ShowOfflinePopup(DIMMER_ID);
    }

    static bool HasNickName => Global.Player!.Contests.HasNickName();

    protected override bool OnPlayAuto(AutoPlayData autoPlayData)
    {
        if (_ready is null) OnBtnConfirm();
        else Pop();
        return true;
    }
}
