namespace Fernwick;

/// <summary>The host's greeting beside the icon of the daily bonus. It also names a goal that the player is near to.</summary>
public sealed class UIDailyGreeting : Component
{
    /// <summary>Seconds for which the greeting stays if the player may have read it before.</summary>
    const float SecondsToReadAgain = 4;

    const float SecondsOfNewYear = 10;

    Node _greeting = null!, _words = null!, _tail = null!, _coming = null!, _catchUp = null!;
    Text _greetingText = null!, _comingText = null!, _storyText = null!;
    UIGoalAhead _goal = null!;
    Routine? _greetingOn;
    PlayerRecord? _record;

    /// <summary>True if the greeting names something to do or to collect, and not only news.</summary>
    bool _namesTask;
    int _namedDay;

    static bool IsPresentThere => Global.Player!.CanObtainDailyBonus(GameTimeManager.UtcNow);

    UIDailyBonusIcon Icon => field ??= Node.Require<UIDailyBonusIcon>();

    internal bool IsOn => _greeting.Active;

    /// <summary>The goal that today's greeting has named, so that nothing else names it again.</summary>
    public GoalAhead? Named
    {
        get => _namedDay == Calendar.Today ? field : null;
        private set => (field, _namedDay) = (value, Calendar.Today);
    }

    /// <summary>Shows the first greeting of the day. It names a goal or else the bonus, and sometimes the attraction that opens next.</summary>
    internal void Greet()
    {
        Say(isBack: false);
        var coming = DailyHello.IsPlain && Named is not { IsPressing: true } ? DailyGreeting.TakeAttraction() : null;
        var texts = StringDataManager.I;
        _coming.Active = coming is not null;
        if (coming is not null) _comingText.Value = texts.GetString("common.unlocks_named", texts.GetString(coming.nameID), coming.openLevel);
        // Point at the bonus only if the words are about the bonus.
        PointAtPresent();
        _greetingOn = StartRoutine(ProcessOpenForWhoWaits());
    }

    /// <summary>Greets players who come back on the same day. The bonus is already collected, so the greeting disappears by itself.</summary>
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

    /// <summary>Called when the new year begins: replaces any other greeting, and keeps the sky free for the fireworks.</summary>
    internal IEnumerator<Wait> ProcessNewYear()
    {
        _greetingOn?.Stop();
        _greeting.Active = true;
        _storyText.Node.Active = _coming.Active = _words.Active = _tail.Active = _namesTask = false;
        _greetingText.Value = StringDataManager.I.GetString(DailyHello.HourTextID);
        ShowGoal(null);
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
        ShowGoal(DailyGreeting.TakeGoal(isBack));
        (_record, _namesTask) = (Global.Player!.Record, Named?.Renew(Global.Player) is not null);
        Icon.Sign.Swing();
    }

    /// <summary>Shows the goal. If it is to pass a rival, a button leads to the next level.</summary>
    void ShowGoal(GoalAhead? goal)
    {
        _goal.SetInfo(Named = goal);
        _catchUp.Active = goal?.State.Rival is not null;
    }

    void PointAtPresent() => _words.Active = _tail.Active = Named is null && !_storyText.Node.Active;

    /// <summary>Removes the goal once the player has reached or collected it.
    /// If the bonus still waits, the greeting then points at the bonus.</summary>
    protected override void OnUpdate()
    {
        if (!IsOn || !_namesTask || Global.Player is not { } player || player.Record == _record || PopupManager.I.GetStackCount() > 0) return;
        _record = player.Record;
        ShowGoal(Named?.Renew(player));
        if (Named is not null) return;
        if (IsPresentThere) PointAtPresent();
        else End();
    }

    internal void End() => _greeting.Active = false;

    /// <summary>Ends the greeting when the player leaves the fair, since once is enough.</summary>
    protected override void OnDisable() => End();

    /// <summary>Returns the time that it takes to read the whole greeting twice.</summary>
    float FindSecondsToRead()
    {
        var words = string.Concat(_greeting.FindAll<Text>(false).Select(static text => text.Value));
        return Reading.SecondsFor(words + words);
    }

    /// <summary>Opens the bonus by itself: once the player has had time to read the greeting without touching anything,
    /// or at once after a touch beside all buttons.</summary>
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
        // The player may have collected the bonus already.
        if (IsPresentThere) PopupManager.I.Push(PopupID.DailyBonus, comesByItself: true);
        yield return Wait.For(ProcessReadAgain());
        End();
    }

    bool IsTouchedAside => !UIManager.IsDimmerEnabled() && !World.Pointer.Press.IsDragging && World.Pointer.Over?.Node.FindUp<UIButton>() is null;

    /// <summary>Shows the greeting again once no popup covers it, unless its goal is reached.
    /// The bonus may have opened before the player had read the greeting.</summary>
    IEnumerator<Wait> ProcessReadAgain()
    {
        while (PopupManager.I.GetStackCount() > 0 || UIManager.IsDimmerEnabled()) yield return Wait.NextFrame;
        if (Named?.Renew(Global.Player!) is not { } goal) yield break;
        ShowGoal(goal);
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

    /// <summary>Opens the goal, or else the bonus. A bonus that still waits opens by itself when the player comes back.</summary>
    void OnBtnGreeting()
    {
        End();
        if (Named?.Progress is { } progress) progress.Open();
        else Icon.OnBtn();
    }
}
