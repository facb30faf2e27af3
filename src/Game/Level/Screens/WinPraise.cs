namespace Fernwick;

/// What the host says about a win, how he looks, and what he does meanwhile: no two wins in a row need look alike.
public readonly record struct WinPraise(string Text, string Pose, string Move)
{
    /// After so many wins in a row he mentions it.
    const int StreakStep = 5;

    /// What he has to say when nothing was special.
    static readonly (string Pose, string Move)[] _usual = [("happy", "sway"), ("hello", "breathe"), ("cheering", "sway")];

    /// The rarest thing first.
    public static WinPraise Of(int losses, int movesLeft, int movesMade, bool isHard, int winStreak, int level)
    {
        if (losses > 0) return new(Say("at_try", losses + 1), "cheering", "jump");
        if (movesLeft == 0) return new(Say("last_move"), "relieved", "breathe");
        if (isHard) return new(Say("hard"), "dazzled", "jump");
        if (winStreak > 0 && winStreak % StreakStep == 0) return new(Say("streak", winStreak), "cheering", "jump");
        if (movesLeft >= movesMade) return new(Say("half_moves"), "dazzled", "sway");
        var (pose, move) = _usual[level % _usual.Length];
        return new(Say("moves_left", movesLeft), pose, move);
    }

    static string Say(string id, int count = 0) => StringDataManager.I.GetString($"result.{id}", count);
}
