using Engine;
using Fernwick;

namespace Balance;

/// A level file, and how players of different skill do in it.
sealed class LevelReport
{
    const int FewestMoves = 10, LongLevel = 32;
    const double Margin = 0.04;

    readonly string file;
    readonly InGameLevelData_Editor level;

    public string Name { get; }

    /// Its place in the order of play. 0 for a file from elsewhere.
    public int Number { get; }
    public int Moves => level.briefData!.moveCount;
    public Dictionary<string, Play> Plays { get; } = [];
    public Tries? Tries { get; private set; }

    /// Null when the text is no level: its faults have been printed.
    public static LevelReport? Read(string file)
    {
        var faults = new List<Fault>();
        var level = LevelText.Read(file, File.ReadAllText(file), faults);
        foreach (var fault in faults) Console.Error.WriteLine(fault);
        return faults.Count > 0 ? null : new(file, level);
    }

    LevelReport(string file, InGameLevelData_Editor level)
    {
        (this.file, this.level) = (file, level);
        Name = Path.GetFileNameWithoutExtension(file);
        var isMain = Path.GetDirectoryName(Path.GetFullPath(file)) == Path.GetFullPath(Content.FileOf("Levels/1"));
        Number = isMain && int.TryParse(Name, out var number) ? number : 0;
    }

    public void Measure(string name, int games) =>
        Plays[name] = new(level, Number, HeadlessGame.Players.First(player => player.Name == name).Template, games);
    public void MeasureTries(int players) => Tries = new(level, Number, players);
    public double Won(string player) => Plays[player].WonWithin(Moves);

    /// Gives the level as many moves as its place in the curve asks for. One that would be long stays at the hard end of its band.
    public void FitMoves(string player)
    {
        var (play, band) = (Plays[player], Band.Of(Number));
        var moves = Math.Max(FewestMoves, play.MovesFor(band.Aim));
        if (moves > LongLevel) moves = Math.Max(LongLevel, play.MovesFor(band.Least + Margin));
        if (moves > Moves + Play.SpareMoves || moves == Moves) return;
        File.WriteAllText(file, File.ReadAllText(file).Replace($"\nmoves {Moves}\n", $"\nmoves {moves}\n"));
        level.briefData!.moveCount = moves;
    }

    /// What is wrong with the level's difficulty, or nothing.
    public string Verdict(string player, string luck)
    {
        if (Number == 0) return "";
        var (band, won) = (Band.Of(Number), Won(player));
        if (!band.Holds(won)) return won < band.Least ? "too hard" : "too easy";
        if (Number > 1 && Plays.ContainsKey(luck) && !Band.IsSkill(won, Won(luck))) return "luck";
        if (Tries is { IsWall: true }) return "a wall";
        return DataManager.I.GetTryDifficultySequenceData(LevelGroup.DEFAULT, Number)?.displayDifficultyType == band.Shown
            ? "" : $"not shown as {band.Shown}";
    }
}
