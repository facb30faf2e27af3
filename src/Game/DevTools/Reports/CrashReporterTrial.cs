namespace Fernwick;

/// On any node of a template: an error with the first frame, and then again and again, shows whether reports arrive.
public sealed class CrashReporterTrial : Component
{
    const int UpdatesBetween = 60;

    int _updatesBeforeException;

    protected override void OnUpdate()
    {
        if (_updatesBeforeException-- > 0) return;
        _updatesBeforeException = UpdatesBetween;
        throw new InvalidOperationException("test exception please ignore");
    }
}
