namespace Fernwick;

/// <summary>Logs the player's record, and the reasons why touches are blocked, after a very long touch: the player is probably stuck.</summary>
public sealed class BugReporter : Component
{
    const double ForceExceptionTime = 30;

    public sealed class BugException(string message) : Exception(message);

    /// <summary>Time when the touch began. Null if there is no touch, or if the player holds a button that does its work while it is held.</summary>
    double? _buttonDownTime;

    protected override void OnUpdate()
    {
        if (World.Input.WentDown) _buttonDownTime = World.Clock.RealNow;
        // Some buttons do their work while they are held, such as a spawner, which brings and merges elements.
        if (World.Pointer.Press.Over?.Node.FindUp<UIButton>() is { IsHeld: true }) _buttonDownTime = null;
        if (!World.Input.WentUp || _buttonDownTime is not { } began) return;
        _buttonDownTime = null;
        if (World.Clock.RealNow - began > ForceExceptionTime) SendExceptionLog();
    }

    static void SendExceptionLog()
    {
        var report = $"""
            This error is raised on purpose after a touch of {ForceExceptionTime} seconds or longer
            DimmerInfo
            TopDimmer({TopDimmer.I?.GetDimmerListFormattedString()})
            Interrupted by popups({string.Join(", ", PopupManager.I?.GetAllPopupDataPrevTopDimmerID() ?? [])})
            ProgressDimmer({ProgressDimmer.I?.GetDimmerListFormattedString()})
            """;
        Log.Error("Report", report);
        if (Global.Notes is { } notes) Log.Info("Report", LocalSaveManager.I.GetString(RecordKeeper.MakeKey(notes.ID)));
        throw new BugException(report);
    }
}
