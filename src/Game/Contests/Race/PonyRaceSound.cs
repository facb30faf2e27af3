namespace Fernwick;

/// <summary>Plays the sound of hooves until it is disposed.</summary>
sealed class PonyRaceSound(World world) : IDisposable
{
    readonly PlayingSound? _sound = world.Sounds.Play("sfx_ponyRace_ponyRun");

    public void Dispose()
    {
        if (_sound is { } playing) world.Sounds.Stop(playing);
    }
}
