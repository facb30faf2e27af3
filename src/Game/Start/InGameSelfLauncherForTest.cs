namespace Fernwick;

/// <summary>Waits until a test has set `StartInfo` and calls `StartInGame`.</summary>
public sealed class InGameSelfLauncherForTest : InGameSelfLauncher
{
    protected override void OnStart() { }
}
