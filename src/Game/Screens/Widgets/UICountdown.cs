namespace Fernwick;

/// <summary>Shows the time that is left until a moment, by the game's clock.</summary>
public sealed class UICountdown : Component
{
    const long Minute = 60, Hour = 60 * Minute, Day = 24 * Hour;

    Text _text = null!;

    /// <summary>A clock beside the time, which moves while there is time left.</summary>
    UIClock? _clock = null;

    /// <summary>ID of the text at the end. Without one, the last second stays.</summary>
    string _endKey = "";
    long _endTicks, _shownSeconds;

    /// <summary>Raised when the time is over, once for each end that was set.</summary>
    public event Action? Ended;

    /// <summary>Sets the end in ticks, in UTC. 0 hides the countdown.</summary>
    public void SetEnd(long endTicks)
    {
        (_endTicks, _shownSeconds) = (endTicks, -1);
        Node.Active = endTicks > 0;
        if (endTicks <= 0) return;
        _clock?.Run();
        Show();
    }

    /// <summary>Shows a text in place of the time.</summary>
    public void Say(string text)
    {
        SetEnd(0);
        Node.Active = true;
        _text.Value = text;
    }

    protected override void OnEnable() => UpdateManager.I?.AddDistributedUpdateFunction(CheckEnd);
    protected override void OnDisable() => UpdateManager.I?.RemoveDistributedUpdateFunction(CheckEnd);

    /// <summary>Updates the text in each frame while it shows seconds, so that they change on time.
    /// Otherwise `CheckEnd` is called only once a second.</summary>
    protected override void OnUpdate()
    {
        if (_shownSeconds < Hour) CheckEnd();
    }

    void CheckEnd()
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
        // Rounded up: half a second still counts as one.
        var seconds = (left + TimeSpan.TicksPerSecond - 1) / TimeSpan.TicksPerSecond;
        // From an hour on, the text shows minutes, and from a day on hours: it is written again only when these change.
        seconds -= seconds % (seconds >= Day ? Hour : seconds >= Hour ? Minute : 1);
        if (seconds == _shownSeconds) return;
        _shownSeconds = seconds;
        _text.Value = seconds == 0 && _endKey != ""
            ? StringDataManager.I.GetString(_endKey) : Formats.GetRemainingTimeFormatInDoubleScore(seconds * TimeSpan.TicksPerSecond);
    }
}
