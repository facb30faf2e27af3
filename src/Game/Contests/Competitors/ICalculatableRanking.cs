namespace Fernwick;

/// What the order of competitors follows from.
public interface ICalculatableRanking
{
    int GetStartedScore();
    int GetCurrentScore();
    int GetStartedLevel();
    int GetCurrentLevel();
    long GetLastUpdateTick();
    int GetCurrentTrophy();
    long GetRecentLevelClearTime();
    long GetAllStarArenaEnteredTick();
}
