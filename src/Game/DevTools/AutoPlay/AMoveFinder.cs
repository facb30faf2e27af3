namespace Fernwick;

/// Finds the next move of a level. `ReadyToRequest` begins a search, which takes some frames; `Run` then plays the found move.
public abstract class AMoveFinder : Component
{
    readonly bool _stopAtBug = false;

    /// True if automatic play stops when a move can't be played.
    public bool StopAtBug => _stopAtBug;

    /// True if a move was found and can be played.
    public bool IsReadyToRequest { get; protected set; }

    /// True during a search.
    public bool IsPlaying { get; protected set; }

    public abstract void Init(AAutoConfig? config);

    /// Begins the search.
    public abstract void ReadyToRequest();

    /// Plays the move. Returns false if that is impossible.
    public abstract bool Run();

    /// Forgets the found move, because the board has changed.
    public abstract void Reset();
}
