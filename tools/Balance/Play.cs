using Fernwick;

namespace Balance;

/// How one level went for one kind of player. The games can go on past the last move, so that they tell how many moves a win takes.
sealed class Play
{
    public const int SpareMoves = 50;

    /// The quickest wins first, games that were never won last.
    readonly Course[] courses;

    public Play(InGameLevelData_Editor level, int number, string player, int games, Func<ulong, ulong> seedOf, int spareMoves = 0)
    {
        var brief = level.briefData!;
        brief.moveCount += spareMoves;
        courses = [.. HeadlessGame.PlayAll(player, games, (game, each) =>
        {
            var start = StartOf(number, 0);
            // Nobody falls behind who has so many moves: then a level shows how it was designed, and helps nobody.
            if (spareMoves > 0 && start.dynamicDifficultyID != 0)
                (start.tryDifficultyID, start.dynamicDifficultyID) = (ConstDataManager.I.Data.tryDifficultyIDListForDynamicDifficulty_4[0], 0);
            return Course.Of(game, level, seedOf((ulong)each), start);
        }).OrderBy(static course => course.Moves)];
        brief.moveCount -= spareMoves;
    }

    /// A start as players get it at this place among the tries. Levels that have no place on the road yet start plainly.
    public static InGameStartInfo StartOf(int level, int signedIndex)
    {
        if (DifficultyRules.GetTemplate(DataManager.I.GetTryDifficultySequenceData(LevelGroup.DEFAULT, level)) is not { } template)
            return new();
        var index = template.FindNearest(signedIndex);
        var (id, dynamicID) = DifficultyRules.GetDifficultyAt(template, index);
        return new() { fileLevelID = level, releaseLevel = level, tryDifficultyID = id, dynamicDifficultyID = dynamicID, tryDifficultyIndex = index };
    }

    /// The moves after which so many parts of all games were won.
    public int MovesFor(double won) => courses[Math.Clamp((int)Math.Ceiling(won * courses.Length) - 1, 0, courses.Length - 1)].Moves;
    public double WonWithin(int moves) => CountWon(moves) / (double)courses.Length;

    /// The part of the lost games that the moves one can buy would have won.
    public double NearMisses(int moves)
    {
        var won = CountWon(moves);
        var bought = DataManager.I.GetDatas<ContinueData>(DataManager.Key.ContinueData)[0].moveCount;
        return won == courses.Length ? 0 : (CountWon(moves + bought) - won) / (double)(courses.Length - won);
    }

    public double Wasted(int moves) => courses.Average(course => course.WastedWithin(moves));
    public double LastFifth(int moves) => courses.Take(CountWon(moves)).Select(static course => course.LastFifth()).DefaultIfEmpty(1).Average();

    int CountWon(int moves) => courses.Count(course => course.Moves <= moves);
}
