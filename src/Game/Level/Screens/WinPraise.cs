namespace Fernwick;

/// What the host says about a win, how he looks, and what he does meanwhile: no two wins in a row need look alike.
public readonly record struct WinPraise(string Text, string Pose, string Move)
{
    /// How a level was won: after how many losses and with how many continues, how many wins in a row that makes, whether boosters were bought for
    /// it, and how many pieces its best move has cleared.
    public readonly record struct Win(int Losses, int Continues, int MovesLeft, int MovesMade, DisplayDifficultyType Difficulty,
        int Streak, bool HasBought, int Bang = 0);

    /// Hardly anybody wins with so few.
    const int FewMoves = 3;

    /// Pieces that hardly go without two power-ups side by side.
    const int BigBang = 45;

    /// After so many wins in a row he mentions it.
    const int StreakStep = 5;

    /// What he has to say when nothing was special.
    static readonly (string Pose, string Move)[] _usual = [("happy", "sway"), ("hello", "breathe"), ("cheering", "sway")];

    /// The rarest thing first.
    public static WinPraise Of(Win win, int level)
    {
        if (win.Losses > 0) return new(Say("at_try", win.Losses + 1), "cheering", "jump");
        if (win.Continues > 0) return new(Say("rescued"), "relieved", "breathe");
        if (win.MovesLeft == 0) return new(Say("last_move"), "relieved", "breathe");
        if (win is { MovesMade: > 0 and <= FewMoves, HasBought: false }) return new(Say("few_moves", win.MovesMade), "dazzled", "jump");
        if (win.Difficulty > DisplayDifficultyType.Normal)
            return new(Say(win.Difficulty == DisplayDifficultyType.Hard ? "hard" : "very_hard"), "dazzled", "jump");
        if (win.Streak > 0 && win.Streak % StreakStep == 0) return new(Say("streak", win.Streak), "cheering", "jump");
        if (win.Bang >= BigBang) return new(Say("bang", win.Bang), "dazzled", "jump");
        // At every other level: who is so good hears it often enough.
        if (win.MovesLeft >= win.MovesMade && !win.HasBought && level % 2 == 1) return new(Say("half_moves"), "dazzled", "sway");
        var (pose, move) = _usual[level % _usual.Length];
        return new(Say("moves_left", win.MovesLeft), pose, move);
    }

    static string Say(string id, int count = 0) => StringDataManager.I.GetString($"result.{id}", count);
}
