using Fernwick;

namespace Game.Tests;

/// Screens whose complaints a test reads.
abstract class WatchedScreen(World world) : Touchscreen(world)
{
    readonly Errors errors = new();

    /// Everything that the game has complained about.
    public List<string> Errors => errors.Messages;

    public override void Dispose()
    {
        base.Dispose();
        errors.Dispose();
    }
}
