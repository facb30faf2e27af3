using Fernwick;

namespace Balance;

/// How one level went for one kind of player. The games go on past the last move, so that they tell how many moves a win takes.
sealed class Play
{
    public const int SpareMoves = 50;
    readonly int[] used;

    public Play(InGameLevelData_Editor level, int number, string player, int games)
    {
        var brief = level.briefData!;
        brief.moveCount += SpareMoves;
        used = [.. HeadlessGame.PlayAll(level, player, games, () => StartOf(number, 0)).Select(static game => game.Result == ResultID.Clear ? game.Moves : int.MaxValue).Order()];
        brief.moveCount -= SpareMoves;
    }

    /// A start as players get it after so many losses: each makes the level a little easier.
    public static InGameStartInfo StartOf(int level, int losses)
    {
        if (level == 0) return new();
        var template = NetworkLogic.GetTemplate(DataManager.I.GetTryDifficultySequenceData(Common.LEVEL_GROUPID_DEFAULT, level));
        var index = Math.Min(losses, template!.GetSequence_Forward().Length - 1);
        return new() { fileLevelID = level, releaseLevel = level, tryDifficultyID = template.GetTryDifficultyIDAt(index), tryDifficultyIndex = index };
    }

    /// The moves after which so many parts of all games were won.
    public int MovesFor(double won) => used[Math.Clamp((int)Math.Ceiling(won * used.Length) - 1, 0, used.Length - 1)];
    public double WonWithin(int moves) => used.Count(count => count <= moves) / (double)used.Length;
}
