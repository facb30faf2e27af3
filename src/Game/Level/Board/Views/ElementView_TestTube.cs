namespace Fernwick;

/// <summary>A vessel that shows the number of hits it still takes.</summary>
public sealed class ElementView_TestTube : ElementView
{
    readonly List<SubStageInfo> _subStageInfos = [];

    public void SetSubStage(int subStage)
    {
        for (var i = 0; i < _subStageInfos.Count; i++)
        {
            foreach (var node in _subStageInfos[i].beforeHitObjects) node.Active = i < subStage;
            foreach (var node in _subStageInfos[i].afterHitObjects) node.Active = i >= subStage;
        }
    }

    public sealed class SubStageInfo
    {
        public List<Node> beforeHitObjects = [];
        public List<Node> afterHitObjects = [];
    }
}
