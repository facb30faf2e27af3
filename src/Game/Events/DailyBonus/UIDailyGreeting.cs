namespace Fernwick;

/// The host greets beside the sign where the day's present waits, and says what the player is near to.
public sealed class UIDailyGreeting : Component
{
    /// For who has read it before, and sees it again.
    const float SecondsToReadAgain = 4;

    const float SecondsOfNewYear = 10;

    Node _greeting = null!, _words = null!, _tail = null!, _coming = null!, _catchUp = null!;
    Text _greetingText = null!, _comingText = null!, _storyText = null!;
    UIGoalAhead _goal = null!;
    Routine? _greetingOn;
    PlayerRecord? _record;

    /// Something to do or to take, and not just what some hours have brought.
    bool _namesTask;
    int _namedDay;

    static bool IsPresentThere => Global.Player!.CanObtainDailyBonus(GameTimeManager.UtcNow);

    UIDailyBonusIcon Icon => field ??= Node.Require<UIDailyBonusIcon>();

    internal bool IsOn => _greeting.Active;

    /// What the greeting of today has named: nobody else has to say it, too.
    public GoalAhead? Named
    {
        get => _namedDay == Calendar.Today ? field : null;
        private set => (field, _namedDay) = (value, Calendar.Today);
    }

    /// Says that something is here, what the player is near to, and which attraction comes next, until the player looks at it.
    internal void Greet()
    {
        Say(isBack: false);
        var coming = DailyHello.IsPlain && Named is not { IsPressing: true } ? DailyGreeting.TakeAttraction() : null;
        var texts = StringDataManager.I;
        _coming.Active = coming is not null;
        if (coming is not null) _comingText.Value = texts.GetString("common.unlocks_named", texts.GetString(coming.nameID), coming.openLevel);
        // It points at the present only where it speaks of it.
        PointAtPresent();
        _greetingOn = StartRoutine(ProcessOpenForWhoWaits());
    }

    /// Who comes back on the same day has had the present: the words go by themselves.
    internal void GreetAgain()
    {
        Say(isBack: true);
        _coming.Active = _words.Active = _tail.Active = false;
        _greetingOn = StartRoutine(Process());

        IEnumerator<Wait> Process()
        {
            yield return Wait.For(ProcessStay(FindSecondsToRead()));
            End();
        }
    }

    /// Whoever is here when the year begins hears that before anything else, and sees the whole sky meanwhile.
    internal IEnumerator<Wait> ProcessNewYear()
    {
        _greetingOn?.Stop();
        _greeting.Active = true;
        _storyText.Node.Active = _coming.Active = _words.Active = _tail.Active = _namesTask = false;
        _greetingText.Value = StringDataManager.I.GetString(DailyHello.HourTextID);
        Name(null);
        Icon.Sign.Swing();
        yield return Wait.Seconds(SecondsOfNewYear);
        End();
    }

    void Say(bool isBack)
    {
        _greetingOn?.Stop();
        _greeting.Active = true;
        var story = DailyHello.FindStory();
        _storyText.Node.Active = story is not null;
        if (story is not null) _storyText.Key = story;
        _greetingText.Value = isBack || story is not null ? StringDataManager.I.GetString(DailyHello.HourTextID) : DailyHello.Take();
        Name(DailyGreeting.TakeGoal(isBack));
        (_record, _namesTask) = (Global.Player!.Record, Named?.Renew(Global.Player) is not null);
        Icon.Sign.Swing();
    }

    /// Somebody to pass is a challenge: the next level is a touch away.
    void Name(GoalAhead? goal)
    {
        _goal.SetInfo(Named = goal);
        _catchUp.Active = goal?.State.Rival is not null;
    }

    void PointAtPresent() => _words.Active = _tail.Active = Named is null && !_storyText.Node.Active;

    /// Whoever has done what it names, or taken it, reads no more of that: only the present may still wait.
    protected override void OnUpdate()
    {
        if (!IsOn || !_namesTask || Global.Player is not { } player || player.Record == _record || PopupManager.I.GetStackCount() > 0) return;
        _record = player.Record;
        Name(Named?.Renew(player));
        if (Named is not null) return;
        if (IsPresentThere) PointAtPresent();
        else End();
    }

    internal void End() => _greeting.Active = false;

    /// Once is enough: who comes back from a level or the island has been greeted.
    protected override void OnDisable() => End();

    /// All that stands there can be read twice.
    float FindSecondsToRead()
    {
        var words = string.Concat(_greeting.FindAll<Text>(false).Select(static text => text.Value));
        return Reading.SecondsFor(words + words);
    }

    /// Nobody has to look for the present: it comes to who keeps still until the greeting is read, and at once to who touches the fair beside all
    /// buttons.
    IEnumerator<Wait> ProcessOpenForWhoWaits()
    {
        var secondsToRead = FindSecondsToRead();
        for (var calm = 0f; IsPresentThere && (calm < secondsToRead || UIManager.IsDimmerEnabled() || World.Input.IsPointerDown);)
        {
            yield return Wait.NextFrame;
            if (!IsOn) yield break;
            if (PopupManager.I.GetStackCount() > 0) calm = 0;
            else if (World.Input.IsPointerDown) calm = IsTouchedAside ? secondsToRead : 0;
            else calm += World.Clock.Delta;
        }
        // Whoever was faster has it already.
        if (IsPresentThere) PopupManager.I.Push(PopupID.DailyBonus, comesByItself: true);
        yield return Wait.For(ProcessReadAgain());
        End();
    }

    bool IsTouchedAside => !UIManager.IsDimmerEnabled() && !World.Pointer.Press.IsDragging && World.Pointer.Over?.Node.FindUp<UIButton>() is null;

    /// The present lies over the greeting before everybody has read it. After that, and whatever else comes by itself, it is there again, unless
    /// there is nothing more to do for what it names.
    IEnumerator<Wait> ProcessReadAgain()
    {
        while (PopupManager.I.GetStackCount() > 0 || UIManager.IsDimmerEnabled()) yield return Wait.NextFrame;
        if (Named?.Renew(Global.Player!) is not { } goal) yield break;
        Name(goal);
        yield return Wait.For(ProcessStay(SecondsToReadAgain));
    }

    IEnumerator<Wait> ProcessStay(float seconds)
    {
        for (var seen = 0f; seen < seconds && IsOn; seen = PopupManager.I.GetStackCount() > 0 ? 0 : seen + World.Clock.Delta)
            yield return Wait.NextFrame;
    }

    void OnBtnCatchUp()
    {
        End();
        LobbyState.I.GoToLevel!();
    }

    /// The present waits: it comes by itself when the player is back.
    void OnBtnGreeting()
    {
        End();
        if (Named?.Progress is { } progress) progress.Open();
        else Icon.OnBtn();
    }
}
