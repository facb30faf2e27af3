using Fernwick;

namespace Game.Tests;

/// A touchscreen whose logged errors a test can read.
abstract class WatchedScreen(World world) : Touchscreen(world)
{
    readonly Errors _errors = new();

    /// Errors that the game has logged.
    public List<string> Errors => _errors.Messages;

    public override void Dispose()
    {
        base.Dispose();
        _errors.Dispose();
    }
}
