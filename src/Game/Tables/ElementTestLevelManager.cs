namespace Fernwick;

/// <summary>Lists the levels that begin with a tutorial. They can be played one after another as level group `LevelGroup.ElementTest`.</summary>
public sealed class ElementTestLevelManager : SingletonComponent<ElementTestLevelManager>
{
    readonly List<LevelDataPair> _levelDataList = [];

    public int Count => _levelDataList.Count;
    public (int levelGroup, int levelID) GetLevel(int displayLevel) => _levelDataList.GetLevel(displayLevel);
    public void Clear() => _levelDataList.Clear();
    public void Add(int levelGroup, int level) => _levelDataList.Add(new(levelGroup, level));

    protected override void OnCreate()
    {
        base.OnCreate();
        foreach (var tutorial in DataManager.I.GetDatas<TutorialData>())
            if (tutorial.conditionType == TutorialConditionType.InGamePlayStart) Add(tutorial.levelGroupID, tutorial.level);
    }
}
