using Fernwick;

namespace Balance;

/// <summary>Counts the tries that players of one kind need to win a level. Each try is a little easier than the one before.</summary>
sealed class Tries
{
    public const int Many = 12;
    const double MostStuck = 0.05;

    /// <summary>Factor for additional players if too many of the first ones seem stuck: these may only have had bad luck.</summary>
    const int LookCloser = 4;

    readonly int[] _counts;

    public Tries(InGameLevelData_Editor level, int number, string player, int players)
    {
        _counts = Count(0, players);
        if (IsWall(Stuck)) _counts = [.. _counts, .. Count(players, players * LookCloser)];

        int[] Count(int from, int count) => HeadlessGame.PlayAll(player, count, (game, each) =>
        {
            var record = new PlayerRecord();
            for (var tries = 1; ; tries++)
            {
                var start = Play.StartOf(number, record.GetUserPlayData(LevelCategory.Main).tryDifficultySignedIndex);
                if (tries > Many || game.Play(level, Seeds.Measured((ulong)(from + each) << 8 | (uint)tries), start).Result == ResultID.Clear)
                    return tries;
                Protocol_EndInGame.UpdateDifficultiesForFail(new()
                {
                    levelCategoryID = LevelCategory.Main, fileLevelGroupID = LevelGroup.Default, fileLevel = number,
                    failType = InGameFailType.NormalFail,
                    remainingGoalCounts = [.. game.Manager.GoalManager.GoalInfos.Select(static goal => goal.remainingCount)],
                }, record, record.GetUserPlayData(LevelCategory.Main).loseStreakScore);
            }
        });
    }

    public double Average => _counts.Average();
    public double WonAtOnce => PartOf(static count => count == 1);

    /// <summary>Part of the players who need more than `Many` tries.</summary>
    public double Stuck => PartOf(static count => count > Many);
    public static bool IsWall(double stuck) => stuck > MostStuck;

    double PartOf(Predicate<int> are) => _counts.Count(count => are(count)) / (double)_counts.Length;
}
