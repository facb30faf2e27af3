namespace Fernwick;

/// <summary>Stars for the buildings that belong to a spawner. A star lights up when its building is finished.</summary>
public sealed class UIMergeSpawnerInfoLandmark : Component
{
    readonly List<UIMergeSpawnerInfoLandmarkUnit> _unitList = [];

    public void SetInfo(MergeData mergeInfo, MergeSpawnerUserData spawner)
    {
        var goals = Global.MergeHost.MergeChains.GetSpawnerGoalIDList(mergeInfo.currentEpisodeID, spawner.GroupID);
        if (!goals.SequenceEqual(_unitList.Select(static unit => unit.GoalID)))
        {
            Clear();
            foreach (var goalID in goals)
            {
                var unit = Template.Get("UI/Screens/Misc/Merge/LandmarkUnit").Instantiate(World, Node).Require<UIMergeSpawnerInfoLandmarkUnit>();
                unit.GoalID = goalID;
                _unitList.Add(unit);
            }
        }
        // Show the stars of finished buildings first, and among these the lit ones before those whose flying star hasn't arrived yet.
        foreach (var unit in _unitList) unit.UpdateInfo(mergeInfo);
        foreach (var (index, unit) in _unitList.Where(static unit => unit.IsFinished).OrderByDescending(static unit => unit.IsLit).Index())
            unit.Node.Index = index;
    }

    public void Clear()
    {
        _unitList.ForEach(static unit => unit.Node.Destroy());
        _unitList.Clear();
    }

    /// <summary>Called when a building is finished. Moves its star behind the stars of other finished buildings.
    /// The star lights up when the flying star from the board arrives.</summary>
    public void AwaitStar(int goalID)
    {
        if (Find(goalID) is not { } unit) return;
        unit.Node.Index = _unitList.Count(static unit => unit.IsFinished);
        unit.AwaitStar();
    }

    public UIMergeSpawnerInfoLandmarkUnit? Find(int goalID) => _unitList.Find(unit => unit.GoalID == goalID);
}
