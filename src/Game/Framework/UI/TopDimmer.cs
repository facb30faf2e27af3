namespace Fernwick;

/// The general one, without any look. A popup can interrupt a hold on it while it is open.
public sealed class TopDimmer : ADimmer<TopDimmer>
{
    readonly List<string> _stashedIDList = [];

    /// Releases all that is held, until it is restored.
    public void StashCurrentIDList()
    {
        _stashedIDList.AddRange(CallIDs);
        for (var i = CallIDs.Count - 1; i >= 0; i--) Disable(CallIDs[i]);
    }

    public void RestoreStashedIDList()
    {
        foreach (var callID in _stashedIDList) Enable(callID);
        _stashedIDList.Clear();
    }
}

/// For the steps of a tutorial.
public sealed class TutorialDimmer : ADimmer<TutorialDimmer>;
