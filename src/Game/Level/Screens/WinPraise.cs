namespace Fernwick;

/// What the host says about a win, how he looks, and what he does meanwhile. The ID is that of its text.
public readonly record struct WinPraise(string ID, int Count, string Pose, string Move)
{
    /// How a level was won: after how many losses and with how many continues, how many wins in a row that makes, whether boosters were bought for
    /// it, how many pieces its best move has cleared, how many levels lie before the first sight of the fair, which building there is energy for, and
    /// the booster that has won it without a move.
    public readonly record struct Win(int Losses, int Continues, int MovesLeft, int MovesMade, DisplayDifficultyType Difficulty,
        int Streak, bool HasBought, int Bang = 0, int ToFair = 0, string? Building = null, int SavedBy = 0);

    /// Hardly anybody wins with so few.
    const int FewMoves = 3;

    /// Pieces that hardly go without two power-ups side by side.
    const int BigBang = 45;

    /// After so many wins in a row he mentions it.
    const int StreakStep = 5;

    /// For so many wins he doesn't repeat himself.
    public const int WinsToRemember = 2;

    public const string CanBuild = "can_build", GreatBang = "bang";

    /// A narrow win comes often, and so has other words each time.
    static readonly string[] lastMove = ["last_move", "last_move_2", "last_move_3"], oneLeft = ["one_left", "one_left_2", "one_left_3"];

    static readonly Dictionary<int, string> savedBy = new()
    {
        [BoosterIDs.DART] = "saved_by_dart", [BoosterIDs.PARTYBLOWER] = "saved_by_blower", [BoosterIDs.BOWLING] = "saved_by_bowling",
    };

    string? Building { get; init; }

    public string Text => StringDataManager.I.GetString($"result.{ID}", Building ?? (object)Count);

    /// A narrow win is always told. Of all else that is true it is the rarest that he hasn't just said.
    public static WinPraise Of(Win win, IReadOnlyCollection<string> lastIDs)
    {
        return win.MovesLeft switch
        {
            0 when savedBy.TryGetValue(win.SavedBy, out var id) => new(id, 0, "relieved", "breathe"),
            0 => new(lastMove.First(IsNew), 0, "relieved", "breathe"),
            1 => new(oneLeft.First(IsNew), 0, "relieved", "sway"),
            _ => AllOf(win).First(praise => IsNew(praise.ID)),
        };

        bool IsNew(string id) => !lastIDs.Contains(id);
    }

    /// The next building, if there is energy for it: each once, and only for who has neither been on the island nor called there today.
    public static (int SiteID, string Name)? FindBuilding(PlayerView player, PlayerNotes notes) =>
        notes.calledToIslandDay != Calendar.Today && IslandProgress.FindAffordable(player) is { } next && next.SiteID != notes.praisedBuilding
            ? next : null;

    public static void NoteBuilding(PlayerNotes notes, int siteID) => (notes.praisedBuilding, notes.calledToIslandDay) = (siteID, Calendar.Today);

    /// Three at least: more than he remembers.
    static IEnumerable<WinPraise> AllOf(Win win)
    {
        var isFirstTry = win is { Losses: 0, Continues: 0 };
        if (win.Losses > 0) yield return new("at_try", win.Losses + 1, "cheering", "jump");
        if (win.Continues > 0) yield return new("rescued", 0, "relieved", "breathe");
        if (win is { MovesMade: > 0 and <= FewMoves, HasBought: false }) yield return new("few_moves", win.MovesMade, "dazzled", "jump");
        if (isFirstTry && win.Difficulty > DisplayDifficultyType.Normal)
            yield return new(win.Difficulty == DisplayDifficultyType.Hard ? "hard" : "very_hard", 0, "dazzled", "jump");
        if (win.Building is not null) yield return new(CanBuild, 0, "hello", "jump") { Building = win.Building };
        if (win.Streak > 0 && win.Streak % StreakStep == 0) yield return new("streak", win.Streak, "cheering", "jump");
        if (win.Bang >= BigBang) yield return new(GreatBang, win.Bang, "dazzled", "jump");
        if (win.ToFair > 0) yield return new("to_fair", win.ToFair, "hello", "jump");
        if (win.MovesLeft >= win.MovesMade && win is { HasBought: false, Continues: 0 }) yield return new("half_moves", 0, "dazzled", "sway");
        // Bought moves that are left are no thrift.
        yield return win.Continues > 0 ? new("held_on", 0, "happy", "sway") : new("moves_left", win.MovesLeft, "happy", "sway");
        if (isFirstTry) yield return new("first_try", 0, "hello", "breathe");
        yield return new("moves_made", win.MovesMade, "cheering", "sway");
    }
}

public sealed partial class PlayerNotes
{
    /// What the last wins were praised for.
    public List<string> lastPraises = [];

    /// The most pieces in one bang that he has praised.
    public int praisedBang;

    /// The site of the building that he last said there is energy for.
    public int praisedBuilding;
}
