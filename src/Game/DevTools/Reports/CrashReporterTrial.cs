namespace Fernwick;

/// <summary>Throws an error at the first frame, and then again and again, to show whether reports arrive.
/// Can be put on any node of a template.</summary>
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
