namespace Fernwick;

/// <summary>Commands that set places in league, race and arena. The new places are shown when the game next asks for the rivals.</summary>
public sealed partial class UICheat
{
    static ContestCheats Contests => Global.ContestManager.Cheats;

    Dictionary<string, Func<CheatLine, bool>> ContestCommands => new()
    {
        ["setleaguenextrank"] = static line => line.GetNumber(1) is > 0 and var rank && SetContests(() => Contests.LeagueRank = rank),
        ["setponyraceeasysearch"] = static line =>
            line.GetNumber(1) is { } number && SetContests(() => Contests.IsRaceSearchEasy = number == 1),
        ["setponyracefakedata"] = static line => line.GetNumber(1) is { } level && line.GetNumber(2) is { } offset
            && SetContests(() => Contests.RaceOffsets[level] = offset),
        ["clearponyracedata"] = static line => line.Count > 1 && SetContests(Contests.RaceOffsets.Clear),
        ["setallstararenafakedata"] = SetAllStarArenaFakeData,
        ["setallstararenafakeusermax"] = static line =>
            line.GetNumber(1) is { } count && SetContests(() => Contests.MostArenaRivals = count) && Note($"SetAllStarArenaFakeUserMax : {count}"),
    };

    /// <summary>Sets the trophies by which a rival in the arena is ahead of the player.
    /// The line names the rival's index; an index below 0 removes all these settings.</summary>
    static bool SetAllStarArenaFakeData(CheatLine line)
    {
        if (line.GetNumber(1) is not { } place || line.GetNumber(2) is not { } offset) return false;
        return SetContests(place < 0 ? Contests.ArenaOffsets.Clear : () => Contests.ArenaOffsets[place] = offset);
    }

    /// <summary>Calls `set`, and makes the game ask for the rivals again.</summary>
    static bool SetContests(Action set)
    {
        set();
        Global.ChangeNotes(static notes =>
        {
            (notes.forestLeagueLastServerSyncTicks, notes.ponyRaceLastServerSyncTicks, notes.allStarArenaLastServerSyncTicks) = (0, 0, 0);
            (notes.afterForestLeagueEndedFetch, notes.afterPonyRaceEndedFetch, notes.afterAllStarArenaEndedFetch) = (false, false, false);
        });
        return true;
    }
}
