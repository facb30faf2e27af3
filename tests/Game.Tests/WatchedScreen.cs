using Fernwick;

namespace Game.Tests;

/// <summary>A touchscreen whose logged errors a test can read.</summary>
abstract class WatchedScreen(World world) : Touchscreen(world)
{
    readonly Errors _errors = new();

    /// <summary>Errors that the game has logged.</summary>
    public List<string> Errors => _errors.Messages;

    public override void Dispose()
    {
        base.Dispose();
        _errors.Dispose();
    }
}
