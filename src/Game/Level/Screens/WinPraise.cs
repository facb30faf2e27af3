namespace Fernwick;

/// <summary>The host's words about a win, his pose, and his movement. `ID`: the ID of the text.</summary>
public readonly record struct WinPraise(string ID, int Count, string Pose, string Move)
{
    /// <summary>Facts about a win. `Losses`: lost tries before it; `Streak`: wins in a row; `Bang`: most pieces that one move has cleared; `ToFair`:
    /// levels left until the player first sees the fair; `Building`: a building that the player has enough energy for; `SavedBy`: the booster that
    /// has won the level without a move.</summary>
    public readonly record struct Win(int Losses, int Continues, int MovesLeft, int MovesMade, DisplayDifficultyType Difficulty,
        int Streak, bool HasBought, int Bang = 0, int ToFair = 0, string? Building = null, int SavedBy = 0);

    /// <summary>Wins with at most this number of moves are praised for it: hardly anybody manages that.</summary>
    const int FewMoves = 3;

    /// <summary>Pieces that one move must clear to be praised. That hardly ever happens without a combination of power-ups.</summary>
    const int BigBang = 45;

    /// <summary>A streak is praised each time it reaches a multiple of this.</summary>
    const int StreakStep = 5;

    /// <summary>Number of wins for which the host doesn't repeat himself.</summary>
    public const int WinsToRemember = 2;

    public const string CanBuild = "can_build", GreatBang = "bang";

    /// <summary>Narrow wins are common, so these texts take turns.</summary>
    static readonly string[] _lastMove = ["last_move", "last_move_2", "last_move_3"], _oneLeft = ["one_left", "one_left_2", "one_left_3"];

    static readonly Dictionary<int, string> _savedBy = new()
    {
        [BoosterIDs.Dart] = "saved_by_dart", [BoosterIDs.PartyBlower] = "saved_by_blower", [BoosterIDs.Bowling] = "saved_by_bowling",
    };

    string? Building { get; init; }

    public string Text => StringDataManager.I.GetString($"result.{ID}", Building ?? (object)Count);

    /// <summary>Returns the praise for a win. Narrow wins have praises of their own.
    /// Other wins get the rarest praise that fits and was not used lately.</summary>
    public static WinPraise Of(Win win, IReadOnlyCollection<string> lastIDs)
    {
        return win.MovesLeft switch
        {
            0 when _savedBy.TryGetValue(win.SavedBy, out var id) => new(id, 0, "relieved", "breathe"),
            0 => new(_lastMove.First(IsNew), 0, "relieved", "breathe"),
            1 => new(_oneLeft.First(IsNew), 0, "relieved", "sway"),
            _ => AllOf(win).First(praise => IsNew(praise.ID)),
        };

        bool IsNew(string id) => !lastIDs.Contains(id);
    }

    /// <summary>Returns the next building if the player has enough energy for it. Null if the host has mentioned it before, or if the player was on
    /// the island or was called there today.</summary>
    public static (int SiteID, string Name)? FindBuilding(PlayerView player, PlayerNotes notes) =>
        notes.calledToIslandDay != Calendar.Today && IslandProgress.FindAffordable(player) is { } next && next.SiteID != notes.praisedBuilding
            ? next : null;

    public static void NoteBuilding(PlayerNotes notes, int siteID) => (notes.praisedBuilding, notes.calledToIslandDay) = (siteID, Calendar.Today);

    /// <summary>Returns all praises that fit, the rarest first: always more than `WinsToRemember`, so that one of them is new.</summary>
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
        // Don't praise moves that are left of a continue.
        yield return win.Continues > 0 ? new("held_on", 0, "happy", "sway") : new("moves_left", win.MovesLeft, "happy", "sway");
        if (isFirstTry) yield return new("first_try", 0, "hello", "breathe");
        yield return new("moves_made", win.MovesMade, "cheering", "sway");
    }
}

public sealed partial class PlayerNotes
{
    /// <summary>`ID`s of the last praises, which are not repeated soon.</summary>
    public List<string> lastPraises = [];

    /// <summary>Most pieces cleared by one move that the host has praised.</summary>
    public int praisedBang;

    /// <summary>The site of the last building for which the host has said that there is enough energy.</summary>
    public int praisedBuilding;
}
