namespace Fernwick;

/// Starts nothing by itself: a test says first how its level begins.
public sealed class InGameSelfLauncherForTest : InGameSelfLauncher
{
    protected override void OnStart() { }
}
