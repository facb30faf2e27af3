namespace Fernwick;

/// <summary>Shows how many leagues, races, arenas and carnivals the player has won.</summary>
public sealed class UIVictories : Component
{
    readonly List<Text> _counts = [];

    /// <summary>Returns true if there is something to show.</summary>
    public bool SetInfo(PlayerRecord.ContestData contests)
    {
        int[] victories = [contests.forestLeagueData.leagueWinCount, contests.ponyRaceData.ponyRaceWinCount, contests.allStarData.arenaWinCount,
            contests.grandCarnivalClearCount];
        for (var i = 0; i < _counts.Count; i++)
        {
            _counts[i].Node.Parent!.Active = victories[i] > 0;
            _counts[i].SetNumber(victories[i]);
        }
        return victories.Any(static count => count > 0);
    }
}
