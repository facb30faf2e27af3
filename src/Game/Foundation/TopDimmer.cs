namespace Fernwick;

/// Blocks touches without darkening the screen. A popup can interrupt its holds while it is open.
public sealed class TopDimmer : ADimmer<TopDimmer>
{
    readonly List<HeldBy<string>.Interruption> _stashedIDList = [];

    /// True in the frame in which the player touches the blocked screen. Animations that are only for show then end early.
    public bool IsTouched => IsEnabled() && World.Input.WentDown;

    /// True if the dimmer takes the player's touches. Also true in the frame in which it is switched off, because the touch was still blocked.
    public bool IsInTheWay => IsEnabled() || World.Pointer.Over?.Node.IsBelow(Node) is true;

    /// Returns whether only the dimmer would take a touch at this place. A touch on a board may then wait until the dimmer is switched off.
    public bool IsAloneAt(Vector2 place) => World.Pointer.Find(place, except: Node) is null;

    /// Waits for `seconds`, or until the player touches the screen.
    public IEnumerator<Wait> WaitUnlessTouched(float seconds)
    {
        for (var end = World.Clock.Now + seconds; World.Clock.Now < end && !IsTouched;) yield return Wait.NextFrame;
    }

    /// Interrupts all holds, for a popup that must be touched whatever else is in progress.
    public void StashCurrentIDList()
    {
        var at = _stashedIDList.Count;
        foreach (var callID in Holders.Reasons.Reverse().ToArray()) _stashedIDList.Insert(at, Interrupt(callID)!);
    }

    /// Restores the holds in their old order, except those that have ended meanwhile.
    public void RestoreStashedIDList()
    {
        foreach (var hold in _stashedIDList) hold.Dispose();
        _stashedIDList.Clear();
    }
}

/// Blocks touches for the steps of a lesson.
public sealed class TutorialDimmer : ADimmer<TutorialDimmer>;
