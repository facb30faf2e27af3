namespace Fernwick;

/// <summary>Orders of competitors: the better result first, and between equals the one who reached it first.</summary>
public sealed partial class ContestManager
{
    public static int SortForestLeague(Competitor left, Competitor right) =>
        Compare(left, right, static player => player.GetLeagueStars());

    public static int SortPonyRace(Competitor left, Competitor right) => Compare(left, right, static player => player.GetPonyRacePlayLevel());
    public static int SortAllStarArena(Competitor left, Competitor right) => Compare(left, right, static player => player.currentTrophy);

    static int Compare(Competitor left, Competitor right, Func<Competitor, int> valueOf) =>
        valueOf(right).CompareTo(valueOf(left)) is not 0 and var order ? order : left.GetStandingTicks().CompareTo(right.GetStandingTicks());
}
