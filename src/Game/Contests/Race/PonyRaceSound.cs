namespace Fernwick;

/// Plays the sound of hooves until it is disposed.
sealed class PonyRaceSound(World world) : IDisposable
{
    readonly PlayingSound? _sound = world.Sounds.Play("sfx_ponyRace_ponyRun");

    public void Dispose()
    {
        if (_sound is { } playing) world.Sounds.Stop(playing);
    }
}
