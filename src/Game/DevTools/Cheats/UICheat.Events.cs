namespace Fernwick;

/// <summary>Commands for the events of the season.</summary>
public sealed partial class UICheat
{
    Dictionary<string, Func<CheatLine, bool>> EventCommands => new()
    {
        ["setcontenteventmax"] = static _ => AddContentEventProgress(0),
        ["addcontenteventprogress"] = static line => AddContentEventProgress(line.GetNumber(1)),
    };

    /// <summary>Adds progress to the season's event. 0 completes everything but the last step of the event.</summary>
    static bool AddContentEventProgress(int? count)
    {
        var season = Global.SeasonManager.Activated.FirstOrDefault(static running => !running.EventData.IsFrameDeal);
        if (count is null || season is null) return false;
        ProtocolManager.I.Ask<AResponseParam>(ProtocolID.UpdateContentEvent, new Protocol_UpdateContentEvent.RequestParam
        {
            seasonID = season.ID, startTicks = season.StartTicks, isCheat = true, cheatCount = count.Value,
        });
        return true;
    }
}
