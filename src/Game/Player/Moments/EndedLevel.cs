namespace Fernwick;

/// <summary>A level that has ended, and what its player gets for it.</summary>
public sealed class EndedLevel(DateTime now, int oldLevel, PlayedLevel played) : FairMoment(now, oldLevel)
{
    public PlayedLevel Played => played;

    /// <summary>True for a win that counts for events.</summary>
    public bool IsWon => played.success && played.applyContents;

    /// <summary>`WinStreak`: wins in a row, including this level. `LoseStreak`: losses in a row before this level.</summary>
    public int WinStreak { get; init; }
    public int LoseStreak { get; init; }

    /// <summary>`RewardRate`: factor for a winning streak or double time. `DifficultyRate`: factor for a hard level.</summary>
    public int RewardRate { get; init; } = 1;
    public int DifficultyRate { get; init; } = 1;
    public int LeagueScore { get; init; }

    /// <summary>Progress that the level has brought to each mission, before any multiplier.</summary>
    public List<(uint UID, int count)> MissionOrigins { get; } = [];
}
