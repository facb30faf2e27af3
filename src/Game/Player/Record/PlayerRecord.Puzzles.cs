namespace Fernwick;

public sealed partial class PlayerRecord
{
    public EpisodePuzzleData? GetEpisodePuzzleData(int episodeID) => episodePuzzleDataList.Find(puzzle => puzzle.episodeID == episodeID);

    /// Finished puzzles need no place in the record: they can be made anew.
    public void CheckRemoveEpisodePuzzleData() => episodePuzzleDataList.RemoveAll(puzzle => puzzle.CheckPuzzleClear_WithFinalReward());
}
