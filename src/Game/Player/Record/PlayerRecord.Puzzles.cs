namespace Fernwick;

public sealed partial class PlayerRecord
{
    public EpisodePuzzleData? GetEpisodePuzzleData(int episodeID) => episodePuzzleDataList.Find(puzzle => puzzle.episodeID == episodeID);

    /// <summary>Removes finished puzzles: `PlayerView` creates them again.</summary>
    public void CheckRemoveEpisodePuzzleData() => episodePuzzleDataList.RemoveAll(puzzle => puzzle.CheckPuzzleClear_WithFinalReward());
}
