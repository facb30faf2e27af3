using static Fernwick.SavedGames;

namespace Fernwick;

/// <summary>Sends the last progress before the game ends or rests, and asks for news after a pause.</summary>
public sealed partial class CloudLink
{
    /// <summary>True while the last progress is sent, before the game ends or rests.</summary>
    bool _isLeaving;

    void OnPaused(bool isPaused)
    {
        if (!_owner.Exists()) return;
        if (isPaused)
        {
            _owner.StartRoutine(SendWhilePaused());
            return;
        }
        Time.Ask();
        IsFirstSyncCompleted = false;
        AskServer();
    }

    /// <summary>True if the server may lack something that was won, spent, chosen or bought here.</summary>
    bool HasUnsent => OwnNotes.isNew || _open?.Sent is not null || OwnRecord is { } here && Seen.Record?.Lacks(here, []) is true;

    /// <summary>Sends what was won, spent, chosen or bought last, before the game ends or rests.
    /// Otherwise the player's other computers would go on without it.</summary>
    public IEnumerator<Wait> SendLast()
    {
        const double Patience = 1;
        if (!IsSignedIn || !HasPlayer || !HasUnsent) yield break;
        _isLeaving = true;
        if (_open is null) AskServer();
        var end = World.Current.Clock.RealNow + Patience;
        while (_open is not null && World.Current.Clock.RealNow < end) yield return Wait.NextFrame;
    }

    IEnumerator<Wait> SendWhilePaused()
    {
        var app = World.Current.App;
        app.GoesOnPaused = true;
        try
        {
            yield return Wait.For(SendLast());
        }
        finally
        {
            app.GoesOnPaused = _isLeaving = false;
        }
    }
}
