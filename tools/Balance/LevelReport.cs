using Engine;
using Fernwick;

namespace Balance;

/// <summary>Measures how players of different skill play a level file.</summary>
sealed class LevelReport
{
    const int FewestMoves = 10, LongLevel = 32;
    const double Margin = 0.04;

    readonly string _file;
    readonly InGameLevelData_Editor _level;

    public string Name { get; }

    /// <summary>Number of the main level; 0 for a file of another group.</summary>
    public int Number { get; }
    public int Moves => _level.briefData!.moveCount;

    /// <summary>Games of the player who plans only the next move. The curve of wanted difficulties is made for this player.</summary>
    public Play Person { get; private set; } = null!;
    public LevelOdds Odds { get; private set; } = null!;

    /// <summary>Reads a level file. Returns null if its text has faults, which are printed.</summary>
    public static LevelReport? Read(string file)
    {
        var faults = new List<Fault>();
        var level = LevelText.Read(file, File.ReadAllText(file), faults);
        foreach (var fault in faults) Console.Error.WriteLine(fault);
        return faults.Count > 0 ? null : new(file, level);
    }

    LevelReport(string file, InGameLevelData_Editor level)
    {
        (_file, _level) = (file, level);
        Name = Path.GetFileNameWithoutExtension(file);
        var isMain = Path.GetDirectoryName(Path.GetFullPath(file)) == Path.GetFullPath(Content.FileOf("Levels/1"));
        Number = isMain && int.TryParse(Name, out var number) ? number : 0;
    }

    /// <summary>Measures the level. The player who plans the next move plays all games, the others only a part of them.</summary>
    public void Measure(int games)
    {
        Person = new(_level, Number, HeadlessGame.GreedyPlayer, games, Seeds.Measured, Play.SpareMoves);
        var (some, few) = (Math.Max(1, games / 2), Math.Max(1, games / 4));
        var largest = CountTries(HeadlessGame.LargestGroupPlayer, some);
        Odds = new(Number, Moves, Person.WonWithin(Moves), Band.Of(Number).Aim, WonBy(HeadlessGame.TwoMovesPlayer), largest.WonAtOnce,
            WonBy(HeadlessGame.RandomPlayer), largest.Average, largest.Stuck, CountTries(HeadlessGame.Beginner, few).Average,
            Person.NearMisses(Moves), Person.Wasted(Moves), Person.LastFifth(Moves));

        double WonBy(string player) => new Play(_level, Number, player, few, Seeds.Measured).WonWithin(Moves);
    }

    public Tries CountTries(string player, int players) => new(_level, Number, player, players);

    /// <summary>Changes the number of moves to fit the wanted difficulty.
    /// A level that would get long gets fewer moves, but stays within its band.</summary>
    public void FitMoves(int games)
    {
        var (play, band) = (new Play(_level, Number, HeadlessGame.GreedyPlayer, games, Seeds.Fitted, Play.SpareMoves), Band.Of(Number));
        var moves = Math.Max(FewestMoves, play.MovesFor(band.Aim));
        if (moves > LongLevel) moves = Math.Max(LongLevel, play.MovesFor(band.Least + Margin));
        if (moves > Moves + Play.SpareMoves || moves == Moves) return;
        File.WriteAllText(_file, File.ReadAllText(_file).Replace($"\nmoves {Moves}\n", $"\nmoves {moves}\n"));
        _level.briefData!.moveCount = moves;
    }

    /// <summary>Returns the fault of the level's difficulty, or an empty text if there is none.</summary>
    public string Verdict()
    {
        if (Number == 0) return "";
        var band = Band.Of(Number);
        if (!band.Holds(Odds.Won)) return Odds.Won < band.Least ? "too hard" : "too easy";
        if (Number > 1 && !Band.IsSkill(Odds.Won, Odds.WonByLuck)) return "luck";
        if (Tries.IsWall(Odds.Stuck)) return "a wall";
        return DataManager.I.GetTryDifficultySequenceData(LevelGroup.Default, Number)?.displayDifficultyType == band.Shown
            ? "" : $"not shown as {band.Shown}";
    }
}
