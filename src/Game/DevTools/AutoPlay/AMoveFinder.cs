namespace Fernwick;

/// Finds the next move of a level: it is asked, thinks for some frames, and then plays what it found.
public abstract class AMoveFinder : Component
{
    readonly bool _stopAtBug = false;

    /// The player gives up when a move can't be played.
    public bool StopAtBug => _stopAtBug;

    /// A move waits to be played.
    public bool IsReadyToRequest { get; protected set; }

    /// It thinks.
    public bool IsPlaying { get; protected set; }

    public abstract void Init(AAutoConfig? config);

    /// Begins to think.
    public abstract void ReadyToRequest();

    /// Plays the move. False when it can't be.
    public abstract bool Run();

    /// Forgets what it found: the board is another one.
    public abstract void Reset();
}
