using Engine;
using Fernwick;

namespace Balance;

/// <summary>Plays levels one after another, as a player does: earlier tries decide the difficulty of each try,
/// and the winning streak gives power-ups.</summary>
static class Road
{
    readonly record struct Stop(int Number, InGameLevelData_Editor Level);

    /// <summary>`Tries`: number of tries until the win. `MovesLeft`: moves left at the win.
    /// `FirstStep`: step of the difficulty at which the first try began.</summary>
    readonly record struct Victory(int Tries, int MovesLeft, int FirstStep);

    static readonly (string Name, string Player)[] _players =
    [
        ("next move", HeadlessGame.GreedyPlayer), ("two ahead", HeadlessGame.TwoMovesPlayer), ("largest group", HeadlessGame.LargestGroupPlayer),
    ];

    static readonly PrePlayBoosterType[] _powerUps = [PrePlayBoosterType.Line, PrePlayBoosterType.Area, PrePlayBoosterType.Color];

    /// <summary>`isFull`: true to begin each try with a power-up of each kind, too.</summary>
    public static void Print(IReadOnlyList<string> files, int count, bool isFull)
    {
        var stops = files.Select(static file =>
            new Stop(int.Parse(Path.GetFileNameWithoutExtension(file)), LevelText.Read(file, File.ReadAllText(file), []))).ToArray();
        var roads = _players.Select(player => HeadlessGame.PlayAll(player.Player, count, (game, each) => Walk(game, stops, each, isFull))).ToArray();

        Console.WriteLine($"level moves  {string.Join("  ", _players.Select(static player => $"{player.Name,-32}"))}");
        Console.WriteLine($"             {string.Join("  ", _players.Select(static _ => "first tries  > 2  left      step"))}");
        for (var i = 0; i < stops.Length; i++)
        {
            var cells = roads.Select(road => Describe([.. road.Select(victories => victories[i])]));
            Console.WriteLine($"{stops[i].Number,5} {stops[i].Level.briefData!.moveCount,5}  {string.Join("  ", cells)}");
        }
        var lost = roads.Select(static road => road.Average(static one => one.Sum(static level => level.Tries - 1)));
        Console.WriteLine($"Lost by each:{string.Join("  ", lost.Select(static tries => $"{tries,32:F1}"))}");
    }

    static Victory[] Walk(HeadlessGame game, Stop[] stops, int player, bool isFull)
    {
        var record = new PlayerRecord { useReleaseLevel = true };
        var play = record.GetUserPlayData(LevelCategory.Main);
        return [.. stops.Select(stop => Win(game, stop, record, play, (ulong)player, isFull))];
    }

    static Victory Win(HeadlessGame game, Stop stop, PlayerRecord record, UserPlayData play, ulong player, bool isFull)
    {
        record.level = stop.Number;
        var firstStep = play.tryDifficultySignedIndex;
        for (var tries = 1; ; tries++)
        {
            var start = Play.StartOf(stop.Number, play.tryDifficultySignedIndex);
            var streak = Math.Min(play.winStreakCount, stop.Number - DataManager.I.GetContentsOpenLevel(ContentsOpenType.WinningStreak));
            (start.useWinningStreak, start.winStreakDataID) = (true, DataManager.I.GetWinStreakDataByStreakCount(streak)?.ID ?? 0);
            if (isFull) start.prePlayBoosterInfos = [.. _powerUps.Select(static type => new PrePlayBoosterInfo { boosterType = type, count = 1 })];
            var isWon = game.Play(stop.Level, Seeds.Measured(player << 8 | (uint)tries), start).Result == ResultID.Clear;
            var goals = game.Manager.GoalManager;
            var end = new Protocol_EndInGame.RequestParam
            {
                levelCategoryID = LevelCategory.Main, fileLevelGroupID = LevelGroup.Default, fileLevel = stop.Number,
                failType = InGameFailType.NormalFail,
                remainingMoveCount = isWon ? goals.MoveCount : 0,
                remainingGoalCounts = [.. goals.GoalInfos.Select(static goal => goal.remainingCount)],
            };
            if (!isWon && tries <= Tries.Many)
            {
                Protocol_EndInGame.UpdateDifficultiesForFail(end, record, play.loseStreakScore);
                continue;
            }
            record.level++;
            Protocol_EndInGame.UpdateDifficultiesForSuccess(end, record, stop.Number, play.winStreakScore);
            return new(tries, end.remainingMoveCount, firstStep);
        }
    }

    /// <summary>Returns one player's columns in the table of levels.
    /// Moves left: for the worst tenth, the median and the best tenth of the victories.</summary>
    static string Describe(Victory[] victories)
    {
        var left = victories.Select(static victory => victory.MovesLeft).Order().ToArray();
        return $"{Part(static victory => victory.Tries == 1),5:P0} {victories.Average(static victory => victory.Tries),5:F1} "
            + $"{Part(static victory => victory.Tries > 2),5:P0} {left[left.Length / 10],2} {left[left.Length / 2],2} {left[left.Length * 9 / 10],2} "
            + $"{victories.Average(static victory => victory.FirstStep),7:F1}";

        double Part(Func<Victory, bool> are) => victories.Count(are) / (double)victories.Length;
    }
}
