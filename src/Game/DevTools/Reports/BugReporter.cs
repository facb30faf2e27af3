namespace Fernwick;

/// Whoever is stuck holds the screen for more than half a minute: the log then tells what keeps the game, and how the player stands.
public sealed class BugReporter : Component
{
    const double FORCE_EXCEPTION_TIME = 30;

    public sealed class BugException(string message) : Exception(message);

    /// When the press began; none while nothing is held.
    double? _buttonDownTime;

    protected override void OnUpdate()
    {
        if (World.Input.WentDown) _buttonDownTime = World.Clock.RealNow;
        // It goes on because of the touch, such as a stall that brings and merges: nobody is stuck there.
        if (World.Pointer.Press.Over?.Node.FindUp<UIButton>() is { IsHeld: true }) _buttonDownTime = null;
        if (!World.Input.WentUp || _buttonDownTime is not { } began) return;
        _buttonDownTime = null;
        if (World.Clock.RealNow - began > FORCE_EXCEPTION_TIME) SendExceptionLog();
    }

    static void SendExceptionLog()
    {
        var report = $"""
            This error is raised on purpose after a touch of {FORCE_EXCEPTION_TIME} seconds or longer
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
