namespace Fernwick;

/// <summary>A power-up in the list of everything that a continue brings. The number is hidden if there is only one.</summary>
public sealed class UIContinueItemListUnit : Component
{
    readonly PrePlayBoosterType _prePlayBoosterType = PrePlayBoosterType.Line;
    Text _textCount = null!;

    public PrePlayBoosterType GetPrePlayBoosterType() => _prePlayBoosterType;
    public UIRect GetRectTransform() => Node.Rect!;

    public void SetCount(int count)
    {
        _textCount.Node.Active = count > 1;
        _textCount.Value = $"x {count}";
    }
}
