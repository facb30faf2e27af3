namespace Fernwick;

/// <summary>Plays levels without changing the player's record.</summary>
public abstract class AAuto_NonFormal : AAutoForConfig
{
    protected void StartLevel(LevelNumbers level, int difficultyID, int? difficultyIndex = null)
    {
        var startInfo = MakeStartInfo(level, difficultyID);
        (startInfo.autoModeType, startInfo.winStreakDataID) = (Config.AutoModeType, ((AAC_NonFormal)Config).winStreakDataID);
        if (difficultyIndex is { } index) startInfo.tryDifficultyIndex = index;
        StartLevel(startInfo);
    }
}
