namespace Fernwick;

/// What happens by itself when the player comes in, one thing after another.
public sealed partial class UINewLobby
{
    Routine? _arrival;

    /// Also when the record has changed while the player was in the fair. One that has not ended yet is enough.
    public void ProcessUpdateInfo(bool isReturn)
    {
        if (_arrival is not { IsRunning: true }) _arrival = StartRoutine(Process(isReturn));
    }

    IEnumerator<Wait> Process(bool isReturn)
    {
        TopDimmer.I?.Enable(ALobbyStep.DIMMER_ID);
        try
        {
            foreach (var step in Node.FindAll<ALobbyStep>())
            {
                step.IsReturn = isReturn;
                // An error of one content is not the business of the others.
                yield return step.StartRoutine(step.Process());
                while (PopupManager.I.GetStackCount() > 0) yield return Wait.NextFrame;
                UpdateInfo();
            }
            yield return ProtocolManager.I.Ask<AResponseParam>(ProtocolID.SetLastLobbyUpdateTime, new Protocol_SetLastLobbyUpdateTime.RequestParam());
        }
        finally
        {
            // The popup of a reward holds it back while it is open, and the game may end meanwhile.
            if (TopDimmer.I?.Contains(ALobbyStep.DIMMER_ID) is true) TopDimmer.I.Disable(ALobbyStep.DIMMER_ID);
            Log.Info("Start", "The fair is open.");
        }
    }
}
