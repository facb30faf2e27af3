using Fernwick;

namespace Game.Tests;

/// A touchscreen whose logged errors a test can read.
abstract class WatchedScreen(World world) : Touchscreen(world)
{
    readonly Errors errors = new();

    /// Errors that the game has logged.
    public List<string> Errors => errors.Messages;

    public override void Dispose()
    {
        base.Dispose();
        errors.Dispose();
    }
}
