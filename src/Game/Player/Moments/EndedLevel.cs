namespace Fernwick;

/// A level that has ended, and what its player gets for it.
public sealed class EndedLevel(DateTime now, int oldLevel, PlayedLevel played) : FairMoment(now, oldLevel)
{
    public PlayedLevel Played => played;

    /// True for a win that counts for events.
    public bool IsWon => played.success && played.applyContents;

    /// `WinStreak`: wins in a row, including this level. `LoseStreak`: losses in a row before this level.
    public int WinStreak { get; init; }
    public int LoseStreak { get; init; }

    /// `RewardRate`: factor for a winning streak or double time. `DifficultyRate`: factor for a hard level.
    public int RewardRate { get; init; } = 1;
    public int DifficultyRate { get; init; } = 1;
    public int LeagueScore { get; init; }

    /// Progress that the level has brought to each mission, before any multiplier.
    public List<(uint UID, int count)> MissionOrigins { get; } = [];
}
