namespace Fernwick;

/// <summary>Lists the skill points in flight, to destroy them when the level ends.</summary>
public sealed class InGameFlyingSkillPointManager
{
    readonly List<Node> _flyingSkillPointList = [];

    public void AddFlyingSkillPoint(Node point) => _flyingSkillPointList.Add(point);
    public void RemoveFlyingSkillPoint(Node point) => _flyingSkillPointList.Remove(point);

    public void Clean()
    {
        foreach (var point in _flyingSkillPointList) point.Destroy();
        _flyingSkillPointList.Clear();
    }
}
