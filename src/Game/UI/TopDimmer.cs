namespace Fernwick;

/// Refuses all taps while anyone holds it.
public sealed class TopDimmer : SingletonMonoBehaviour<TopDimmer>
{
    public void Enable(string callID) { }
    public void Disable(string callID) { }
}
