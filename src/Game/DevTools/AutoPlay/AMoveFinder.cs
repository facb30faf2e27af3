namespace Fernwick;

/// <summary>Finds the next move of a level. `ReadyToRequest` begins a search, which takes some frames; `Run` then plays the found move.</summary>
public abstract class AMoveFinder : Component
{
    readonly bool _stopAtBug = false;

    /// <summary>True if automatic play stops when a move can't be played.</summary>
    public bool StopAtBug => _stopAtBug;

    /// <summary>True if a move was found and can be played.</summary>
    public bool IsReadyToRequest { get; protected set; }

    /// <summary>True during a search.</summary>
    public bool IsPlaying { get; protected set; }

    public abstract void Init(AAutoConfig? config);

    /// <summary>Begins the search.</summary>
    public abstract void ReadyToRequest();

    /// <summary>Plays the move. Returns false if that is impossible.</summary>
    public abstract bool Run();

    /// <summary>Forgets the found move, because the board has changed.</summary>
    public abstract void Reset();
}
