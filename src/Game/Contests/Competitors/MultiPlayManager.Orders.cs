namespace Fernwick;

/// Who of two competitors stands before the other. Where both are equal, it is who got there first.
public sealed partial class MultiPlayManager
{
    public static int SortForestLeague(ICalculatableRanking left, ICalculatableRanking right) => Order(ScoreOf(right), ScoreOf(left), left, right);
    public static int SortPonyRace(ICalculatableRanking left, ICalculatableRanking right) => Order(ProgressOf(right), ProgressOf(left), left, right);
    public static int SortAllStarArena(ICalculatableRanking left, ICalculatableRanking right) =>
        Order(right.GetCurrentTrophy(), left.GetCurrentTrophy(), left, right);

    static int Order(int rightValue, int leftValue, ICalculatableRanking left, ICalculatableRanking right) =>
        rightValue != leftValue ? rightValue.CompareTo(leftValue) : left.GetLastUpdateTick().CompareTo(right.GetLastUpdateTick());

    static int ScoreOf(ICalculatableRanking player) => player.GetCurrentScore() - player.GetStartedScore();

    static int ProgressOf(ICalculatableRanking player) =>
        Math.Min(player.GetCurrentLevel() - player.GetStartedLevel(), ConstDataManager.I.Data.ponyRaceObjectiveCount);
}
