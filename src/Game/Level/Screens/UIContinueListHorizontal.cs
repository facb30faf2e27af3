namespace Fernwick;

/// <summary>Lists what a continue brings, side by side with a plus between.</summary>
public sealed class UIContinueListHorizontal : Component
{
    const string UnitPath = "UI/Common/ContinueUnit";

    Node _layoutParent = null!, _rectPlusOrigin = null!;
    readonly List<UIContinueListHorizontalUnit> _unitList = [];
    readonly List<Node> _rectPlusMarkList = [];

    /// <summary>Both lists must have the same length.</summary>
    public void SetData(IReadOnlyList<ContinueRewardType> continueRewardTypeList, IReadOnlyList<int> continueRewardCountList)
    {
        foreach (var unit in _unitList) unit.Node.Destroy();
        foreach (var mark in _rectPlusMarkList) mark.Destroy();
        _unitList.Clear();
        _rectPlusMarkList.Clear();
        for (var i = 0; i < continueRewardTypeList.Count; i++)
        {
            if (i > 0)
            {
                _rectPlusMarkList.Add(_rectPlusOrigin.Copy(_layoutParent));
                _rectPlusMarkList[^1].Active = true;
            }
            _unitList.Add(Template.Get(UnitPath).Instantiate(World, _layoutParent).Require<UIContinueListHorizontalUnit>());
            _unitList[^1].SetData(continueRewardTypeList[i], continueRewardCountList[i]);
        }
    }
}
