namespace Fernwick;

/// The general one, without any look. A popup can interrupt a hold on it while it is open.
public sealed class TopDimmer : ADimmer<TopDimmer>
{
    readonly List<HeldBy<string>.Interruption> _stashedIDList = [];

    /// Whoever is kept waiting touches the screen: what only shows something ends at once.
    public bool IsTouched => IsEnabled() && World.Input.WentDown;

    /// Also in the frame in which it lets go: the touch has met it still.
    public bool IsInTheWay => IsEnabled() || World.Pointer.Over?.Node.IsBelow(Node) is true;

    /// Nothing else would take a touch there: one on a board may wait until this lets go.
    public bool IsAloneAt(Vector2 place) => World.Pointer.Find(place, except: Node) is null;

    /// So long, or until then.
    public IEnumerator<Wait> WaitUnlessTouched(float seconds)
    {
        for (var end = World.Clock.Now + seconds; World.Clock.Now < end && !IsTouched;) yield return Wait.NextFrame;
    }

    /// Interrupts all holds, for a popup that wants to be touched whoever else is busy.
    public void StashCurrentIDList()
    {
        var at = _stashedIDList.Count;
        foreach (var callID in Holders.Reasons.Reverse().ToArray()) _stashedIDList.Insert(at, Interrupt(callID)!);
    }

    /// In their old order, but for those whose holders have let go meanwhile.
    public void RestoreStashedIDList()
    {
        foreach (var hold in _stashedIDList) hold.Dispose();
        _stashedIDList.Clear();
    }
}

/// For the steps of a tutorial.
public sealed class TutorialDimmer : ADimmer<TutorialDimmer>;
