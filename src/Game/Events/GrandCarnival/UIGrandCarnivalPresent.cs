namespace Fernwick;

/// <summary>A present of a closed wagon, shown in the wagon's window.</summary>
public sealed class UIGrandCarnivalPresent : Component
{
    UIRewardRow _things = null!;

    /// <summary>Separates this present from the one before it.</summary>
    Node _line = null!;
    UIGrandCarnivalLevel _level = null!;

    public void SetInfo(UIGrandCarnivalLevel level, float left, float width, bool isFirst)
    {
        _level = level;
        (Node.Rect!.AnchoredPosition, Node.Rect.Size) = (new(left + width / 2, 0), Node.Rect.Size with { X = width });
        _line.Active = !isFirst;
        _things.SetInfo(level.Present);
    }

    void OnBtn() => _level.TellPresentAt(Node);
}
