using Fernwick;

namespace Balance;

/// <summary>Games that one kind of player plays in a level. With spare moves, games go on after the last move,
/// to find out how many moves a win takes.</summary>
sealed class Play
{
    public const int SpareMoves = 50;

    /// <summary>Sorted by moves: the quickest win first, lost games last.</summary>
    readonly Course[] _courses;

    public Play(InGameLevelData_Editor level, int number, string player, int games, Func<ulong, ulong> seedOf, int spareMoves = 0)
    {
        var brief = level.briefData!;
        brief.moveCount += spareMoves;
        _courses = [.. HeadlessGame.PlayAll(player, games, (game, each) =>
        {
            var start = StartOf(number, 0);
            // Levels that adapt help players who fall behind. With spare moves, nobody falls behind: play these levels at their designed difficulty.
            if (spareMoves > 0 && start.dynamicDifficultyID != 0)
                (start.tryDifficultyID, start.dynamicDifficultyID) = (ConstDataManager.I.Data.tryDifficultyIDListForDynamicDifficulty_4[0], 0);
            return Course.Of(game, level, seedOf((ulong)each), start);
        }).OrderBy(static course => course.Moves)];
        brief.moveCount -= spareMoves;
    }

    /// <summary>Returns the start of a try at this step of the difficulty, as in the game.
    /// Files that are no main levels have a plain start.</summary>
    public static InGameStartInfo StartOf(int level, int signedIndex)
    {
        if (DifficultyRules.GetTemplate(DataManager.I.GetTryDifficultySequenceData(LevelGroup.Default, level)) is not { } template)
            return new();
        var index = template.FindNearest(signedIndex);
        var (id, dynamicID) = DifficultyRules.GetDifficultyAt(template, index);
        return new() { fileLevelID = level, releaseLevel = level, tryDifficultyID = id, dynamicDifficultyID = dynamicID, tryDifficultyIndex = index };
    }

    /// <summary>Returns the number of moves with which this part of all games is won.</summary>
    public int MovesFor(double won) => _courses[Math.Clamp((int)Math.Ceiling(won * _courses.Length) - 1, 0, _courses.Length - 1)].Moves;
    public double WonWithin(int moves) => CountWon(moves) / (double)_courses.Length;

    /// <summary>Returns the part of the lost games that would have been won with bought moves.</summary>
    public double NearMisses(int moves)
    {
        var won = CountWon(moves);
        var bought = DataManager.I.GetDatas<ContinueData>()[0].moveCount;
        return won == _courses.Length ? 0 : (CountWon(moves + bought) - won) / (double)(_courses.Length - won);
    }

    public double Wasted(int moves) => _courses.Average(course => course.WastedWithin(moves));
    public double LastFifth(int moves) => _courses.Take(CountWon(moves)).Select(static course => course.LastFifth()).DefaultIfEmpty(1).Average();

    int CountWon(int moves) => _courses.Count(course => course.Moves <= moves);
}
