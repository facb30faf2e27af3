namespace Fernwick;

/// What happens by itself when the player comes in, one thing after another.
public sealed partial class UINewLobby
{
    Routine? _arrival;

    public bool IsRunningProcessUpdateInfo => _arrival is { IsRunning: true };

    /// Also when the record has changed while the player was in the fair. One that has not ended yet is enough.
    public void ProcessUpdateInfo(bool isReturn)
    {
        if (!IsRunningProcessUpdateInfo) _arrival = StartRoutine(Process(isReturn));
    }

    /// Days may have passed while the game was away.
    protected override void OnUIApplicationPause(bool isPaused)
    {
        if (!isPaused && !_mainPanel.IsMergeMode() && PopupManager.I.GetStackCount() == 0) ProcessUpdateInfo(false);
    }

    /// Who has gone on to a level sees the rest on the way back.
    protected override void OnUICover(PageID fromPageID)
    {
        _arrival?.Stop();
        foreach (var step in Node.FindAll<ALobbyStep>()) step.StopRoutines();
    }

    IEnumerator<Wait> Process(bool isReturn)
    {
        using var dimmer = TopDimmer.I.Hold(ALobbyStep.DIMMER_ID);
        foreach (var step in Node.FindAll<ALobbyStep>())
        {
            step.IsReturn = isReturn;
            // An error of one content is not the business of the others.
            yield return step.StartRoutine(step.Process());
            while (PopupManager.I.GetStackCount() > 0) yield return Wait.NextFrame;
            UpdateInfo();
        }
        yield return ProtocolManager.I.Ask<AResponseParam>(ProtocolID.SetLastLobbyUpdateTime, new Protocol_SetLastLobbyUpdateTime.RequestParam());
        Log.Info("Start", "The fair is open.");
    }
}
