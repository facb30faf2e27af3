namespace Fernwick;

/// The time that is left until a moment, by the clock of the game.
public sealed class UICountdown : Component
{
    const long Minute = 60, Hour = 60 * Minute, Day = 24 * Hour;

    Text _text = null!;

    /// Beside the time, and only while there is some.
    UIClock? _clock = null;

    /// What is said when the moment has come. Without it the last second stays.
    string _endKey = "";
    long _endTicks, _shownSeconds;

    /// The moment has come. Told once for each end that was set.
    public event Action? Ended;

    /// In UTC; 0 for none, which hides it.
    public void SetEnd(long endTicks)
    {
        (_endTicks, _shownSeconds) = (endTicks, -1);
        Node.Active = endTicks > 0;
        if (endTicks <= 0) return;
        _clock?.Run();
        Show();
    }

    /// What stands there while there is no time to count.
    public void Say(string text)
    {
        SetEnd(0);
        Node.Active = true;
        _text.Value = text;
    }

    protected override void OnEnable() => UpdateManager.I?.AddDistributedUpdateFunction(Look);
    protected override void OnDisable() => UpdateManager.I?.RemoveDistributedUpdateFunction(Look);

    /// Where seconds are counted, each must come in time. For minutes and hours, a look every second is enough.
    protected override void OnUpdate()
    {
        if (_shownSeconds < Hour) Look();
    }

    void Look()
    {
        if (_endTicks <= 0) return;
        Show();
        if (_shownSeconds > 0) return;
        _endTicks = 0;
        _clock?.Stop();
        Ended?.Invoke();
    }

    void Show()
    {
        var left = Math.Max(0, _endTicks - GameTimeManager.UtcNow.Ticks);
        // Half a second is still one to come.
        var seconds = (left + TimeSpan.TicksPerSecond - 1) / TimeSpan.TicksPerSecond;
        // From an hour on, the text counts minutes, and from a day on hours: nothing is written anew until they change.
        seconds -= seconds % (seconds >= Day ? Hour : seconds >= Hour ? Minute : 1);
        if (seconds == _shownSeconds) return;
        _shownSeconds = seconds;
        _text.Value = seconds == 0 && _endKey != ""
            ? StringDataManager.I.GetString(_endKey) : Formats.GetRemainingTimeFormatInDoubleScore(seconds * TimeSpan.TicksPerSecond);
    }
}
