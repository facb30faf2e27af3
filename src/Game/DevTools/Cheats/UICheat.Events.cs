namespace Fernwick;

/// The season, and the places in contests.
public sealed partial class UICheat
{
    Dictionary<string, Func<CheatLine, bool>> EventCommands => new()
    {
        ["setcontenteventmax"] = static _ => AddContentEventProgress(0),
        ["addcontenteventprogress"] = static line => AddContentEventProgress(line.GetNumber(1)),
        ["setleaguenextrank"] = SetNextRank<ForestLeagueMatching>, ["setponyracenextrank"] = SetNextRank<PonyRaceMatching>,
        ["setallstararenanextrank"] = SetNextRank<AllStarArenaMatching>,
    };

    /// 0 leaves only the very last step of the event.
    static bool AddContentEventProgress(int? count)
    {
        var logic = Global.ContentsEventManager.Activated.FirstOrDefault(static running => !running.EventData.IsFrameDeal);
        if (count is null || logic is null) return false;
        ProtocolManager.I.Ask<AResponseParam>(ProtocolID.UpdateContentEvent, new Protocol_ContentEventUpdate.RequestParam
        {
            contentsEventID = logic.ID, startTimeTick = logic.StartTicks, isCheat = true, cheatCount = count.Value,
        });
        return true;
    }

    /// From the next standings on; 0 leaves it to the others again.
    static bool SetNextRank<T>(CheatLine line) where T : AMatching
    {
        if (line.GetNumber(1) is not { } rank || rank < 0) return false;
        var ranks = DevSettings.I!.ContestRanks;
        if (rank > 0) ranks[typeof(T)] = rank;
        else ranks.Remove(typeof(T));
        return true;
    }
}
