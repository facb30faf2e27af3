namespace Fernwick;

/// The way to the calendar of bonuses. Today's present waits there; then the sign shows tomorrow's.
public sealed class UIDailyBonusIcon : AUILobbyIcon
{
    Image _icon = null!;
    Node _greeting = null!, _words = null!, _tail = null!, _coming = null!, _whyEvening = null!;
    Text _greetingText = null!, _comingText = null!;
    UIGoalAhead _goal = null!;
    Routine? _greetingOn;
    int _namedDay;

    /// Until the greeting is read, if it is short.
    const float SecondsToRead = 4;

    protected override bool IsOpen(PlayerView player) => player.IsOpenContents(ContentsOpenType.DailyBonus) && !player.IsAbusingState();

    protected override long GetEndTicks(PlayerView player) => IsWaiting(player) ? 0 : DailyBonusRules.GetNextDayTicks();
    protected override string GetCaption(PlayerView player) => IsWaiting(player) ? "" : StringDataManager.I.GetString("daily_bonus.tomorrow");
    protected override int GetAlertCount(PlayerView player) => IsWaiting(player) ? 1 : 0;
    static bool IsWaiting(PlayerView player) => player.CanObtainDailyBonus(GameTimeManager.UtcNow);

    public override void SetInfo(PlayerView player)
    {
        base.SetInfo(player);
        if (!Node.Active) return;
        var isClosed = IsWaiting(player) || DailyBonusRules.IsInBox(DailyBonusRules.GetNextDailyBonusIndex(player.LastObtainedDailyBonusID));
        _icon.Picture = isClosed || DailyBonusRules.GetNextReward(player) is not { } next ? Picture.Get("rewards/gift_gold_closed")
            : RewardItems.GetRewardIconResultList(next)[0].Icon;
    }

    /// Says that something is here, what the player is near to, and which attraction comes next, until the player looks at it.
    internal bool IsGreeting
    {
        get => _greeting.Active;
        set
        {
            _greeting.Active = value;
            if (!value) return;
            var (coming, texts) = (DailyGreeting.TakeAttraction(), StringDataManager.I);
            Say(DailyGreeting.TakeGoal(), isBack: false);
            _coming.Active = coming is not null;
            if (coming is not null) _comingText.Value = texts.GetString("common.unlocks_named", texts.GetString(coming.nameID), coming.openLevel);
            // It points at the present only where it speaks of it.
            _words.Active = _tail.Active = Named is null;
            _greetingOn = StartRoutine(ProcessOpenForWhoWaits());
        }
    }

    void Say(GoalAhead? goal, bool isBack)
    {
        _greetingOn?.Stop();
        _whyEvening.Active = DailyGreeting.TakeWhyEvening();
        _greetingText.Key = isBack || _whyEvening.Active ? DailyGreeting.HourTextID : DailyGreeting.TextID;
        _goal.SetInfo(Named = goal);
        Sign.Swing();
    }

    /// Who comes back on the same day has had the present: the words go by themselves.
    internal void GreetAgain()
    {
        _greeting.Active = true;
        _coming.Active = _words.Active = _tail.Active = false;
        Say(DailyGreeting.TakeGoal(isBack: true), isBack: true);
        _greetingOn = StartRoutine(Process());

        IEnumerator<Wait> Process()
        {
            yield return Wait.For(ProcessStay(FindSecondsToRead()));
            _greeting.Active = false;
        }
    }

    float FindSecondsToRead() => Math.Max(SecondsToRead,
        Reading.SecondsFor((_whyEvening.Active ? StringDataManager.I.GetString("greeting.always_evening") + " " : "") + Named?.Text));

    /// Nobody has to look for the present: it comes to who keeps still until the greeting is read, and at once to who touches the fair beside all
    /// buttons.
    IEnumerator<Wait> ProcessOpenForWhoWaits()
    {
        var secondsToRead = FindSecondsToRead();
        for (var calm = 0f; calm < secondsToRead || UIManager.IsDimmerEnabled() || World.Input.IsPointerDown;)
        {
            yield return Wait.NextFrame;
            if (!IsWaiting(Global.Player!)) IsGreeting = false;
            if (!_greeting.Active) yield break;
            if (PopupManager.I.GetStackCount() > 0) calm = 0;
            else if (World.Input.IsPointerDown) calm = IsTouchedAside ? secondsToRead : 0;
            else calm += World.Clock.Delta;
        }
        PopupManager.I.Push(PopupID.DailyBonus, comesByItself: true);
        yield return Wait.For(ProcessReadAgain());
        IsGreeting = false;
    }

    bool IsTouchedAside => !UIManager.IsDimmerEnabled() && !World.Pointer.Press.IsDragging && World.Pointer.Over?.Node.FindUp<UIButton>() is null;

    /// The present lies over the greeting before everybody has read it. After that, and whatever else comes by itself, it is there again, unless
    /// there is nothing more to do for what it names.
    IEnumerator<Wait> ProcessReadAgain()
    {
        while (PopupManager.I.GetStackCount() > 0 || UIManager.IsDimmerEnabled()) yield return Wait.NextFrame;
        if (Named?.Renew(Global.Player!) is not { } goal) yield break;
        _goal.SetInfo(Named = goal);
        yield return Wait.For(ProcessStay(SecondsToRead));
    }

    IEnumerator<Wait> ProcessStay(float seconds)
    {
        for (var seen = 0f; seen < seconds && _greeting.Active; seen = PopupManager.I.GetStackCount() > 0 ? 0 : seen + World.Clock.Delta)
            yield return Wait.NextFrame;
    }

    /// What the greeting of today has named: nobody else has to say it, too.
    public GoalAhead? Named
    {
        get => _namedDay == Calendar.Today ? field : null;
        private set => (field, _namedDay) = (value, Calendar.Today);
    }

    /// Once is enough: who comes back from a level or the island has been greeted.
    protected override void OnDisable() => _greeting.Active = false;

    /// The present waits: it comes by itself when the player is back.
    void OnBtnGreeting()
    {
        IsGreeting = false;
        if (Named?.Progress is { } progress) progress.Open();
        else OnBtn();
    }

    protected internal override PopupID Opens => PopupID.DailyBonus;

    public override void OnBtn()
    {
        IsGreeting = false;
        base.OnBtn();
    }
}
