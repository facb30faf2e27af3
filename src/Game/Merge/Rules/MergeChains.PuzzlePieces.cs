namespace Fernwick;

/// <summary>Decides which merges leave a puzzle piece. The pieces of an episode are spread evenly over all possible merges, building by building. The
/// order of the buildings is drawn once and kept in the player's record.</summary>
public sealed partial class MergeChains
{
    /// <summary>Groups of things whose merges leave puzzle pieces. `Stages`:
    /// for each of these pieces, the lowest stage of a thing whose merge leaves the piece.</summary>
    readonly List<(int ElementGroupID, List<int> Stages)> _pieceGenerateStageList = [];
    int _episodeIDForPieceGenerateStageList;
    List<int> _seedForPieceGenerateStageList = [];

    /// <summary>Draws the order of the building sites, and notes how many pieces each group will leave.</summary>
    public void InitPieceGenerateStageList(MergeData mergeData)
    {
        mergeData.pieceGenerateSiteIDList = GetGoals(mergeData.currentEpisodeID).ConvertAll(static goal => goal.lockedGoalElementID)
            .Shuffle();
        mergeData.pieceGenerateRemainCountList = GetPieceGenerateStageList(mergeData).ConvertAll(static group => group.Stages.Count);
    }

    /// <summary>False if no order was drawn yet, or if an update has changed how the pieces are spread.</summary>
    public bool HasPieceGenerateStageList(MergeData mergeData) => mergeData.pieceGenerateSiteIDList.Count > 0
        && GetPieceGenerateStageList(mergeData) is var groups && groups.Count == mergeData.pieceGenerateRemainCountList.Count
        && !groups.Where((group, i) => mergeData.pieceGenerateRemainCountList[i] > group.Stages.Count).Any();

    public bool CanGeneratePuzzlePiece(MergeData mergeData, MergeElementData element)
    {
        if (element.HasGenerateElement) return false;
        var index = GetPieceGenerateElementGroupIDIndex(mergeData, element.GetElementGroupID());
        if (index < 0 || mergeData.pieceGenerateRemainCountList.ElementAtOrDefault(index) is not (> 0 and var left)) return false;
        var stages = _pieceGenerateStageList[index].Stages;
        return left <= stages.Count && element.Stage_Cooked >= stages[^left];
    }

    public int GetPieceGenerateElementGroupIDIndex(MergeData mergeData, int elementGroupID) =>
        GetPieceGenerateStageList(mergeData).FindIndex(group => group.ElementGroupID == elementGroupID);

    List<(int ElementGroupID, List<int> Stages)> GetPieceGenerateStageList(MergeData mergeData)
    {
        var (episodeID, seed) = (mergeData.currentEpisodeID, mergeData.pieceGenerateSiteIDList);
        if (_episodeIDForPieceGenerateStageList != episodeID || !_seedForPieceGenerateStageList.SequenceEqual(seed))
        {
            (_episodeIDForPieceGenerateStageList, _seedForPieceGenerateStageList) = (episodeID, [.. seed]);
            MakePieceGenerateStageList();
        }
        return _pieceGenerateStageList;
    }

    void MakePieceGenerateStageList()
    {
        _pieceGenerateStageList.Clear();
        if (_dataManager.GetEpisodeData(_episodeIDForPieceGenerateStageList) is not { } episode) return;
        var goals = GetGoals(episode.ID);
        var groups = _seedForPieceGenerateStageList.Select(id => goals.Find(goal => goal.lockedGoalElementID == id)).OfType<EpisodeMergeGoalData>()
            .Select(static goal => goal.GetElementGroupID()).Distinct();

        // Puzzle pieces only come from merges that leave no other element behind. The last stage of a group can't merge.
        var merges = groups.SelectMany(group => _dataManager.GetSortedMergeElementDataList(group, episode.GetElementMaxStage(group)).SkipLast(1))
            .Where(static row => !row.HasGenerateElement).ToList();
        if (merges.Count == 0) return;
        var step = (float)merges.Count / (episode.puzzleSequence.Length + 1);
        for (var piece = 1; piece <= episode.puzzleSequence.Length; piece++)
        {
            var merge = merges[(int)(step * piece)];
            if (_pieceGenerateStageList.Count == 0 || _pieceGenerateStageList[^1].ElementGroupID != merge.GetElementGroupID())
                _pieceGenerateStageList.Add((merge.GetElementGroupID(), []));
            _pieceGenerateStageList[^1].Stages.Add(merge.Stage_Cooked);
        }
    }
}
