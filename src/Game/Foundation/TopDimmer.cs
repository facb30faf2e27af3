namespace Fernwick;

/// <summary>Blocks touches without darkening the screen. A popup can interrupt its holds while it is open.</summary>
public sealed class TopDimmer : ADimmer<TopDimmer>
{
    readonly List<HeldBy<string>.Interruption> _stashedIDList = [];

    /// <summary>True in the frame in which the player touches the blocked screen. Animations that are only for show then end early.</summary>
    public bool IsTouched => IsEnabled() && World.Input.WentDown;

    /// <summary>True if the dimmer takes the player's touches. Also true in the frame in which it is switched off,
    /// because the touch was still blocked.</summary>
    public bool IsInTheWay => IsEnabled() || World.Pointer.Over?.Node.IsBelow(Node) is true;

    /// <summary>Returns whether only the dimmer would take a touch at this place.
    /// A touch on a board may then wait until the dimmer is switched off.</summary>
    public bool IsAloneAt(Vector2 place) => World.Pointer.Find(place, except: Node) is null;

    /// <summary>Waits for `seconds`, or until the player touches the screen.</summary>
    public IEnumerator<Wait> WaitUnlessTouched(float seconds)
    {
        for (var end = World.Clock.Now + seconds; World.Clock.Now < end && !IsTouched;) yield return Wait.NextFrame;
    }

    /// <summary>Interrupts all holds, for a popup that must be touched whatever else is in progress.</summary>
    public void StashCurrentIDList()
    {
        var at = _stashedIDList.Count;
        foreach (var callID in Holders.Reasons.Reverse().ToArray()) _stashedIDList.Insert(at, Interrupt(callID)!);
    }

    /// <summary>Restores the holds in their old order, except those that have ended meanwhile.</summary>
    public void RestoreStashedIDList()
    {
        foreach (var hold in _stashedIDList) hold.Dispose();
        _stashedIDList.Clear();
    }
}

/// <summary>Blocks touches for the steps of a lesson.</summary>
public sealed class TutorialDimmer : ADimmer<TutorialDimmer>;
