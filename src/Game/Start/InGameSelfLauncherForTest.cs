namespace Fernwick;

/// Waits until a test has set `StartInfo` and calls `StartInGame`.
public sealed class InGameSelfLauncherForTest : InGameSelfLauncher
{
    protected override void OnStart() { }
}
