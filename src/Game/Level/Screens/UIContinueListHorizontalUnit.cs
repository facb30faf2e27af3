namespace Fernwick;

/// <summary>An entry of `UIContinueListHorizontal`: moves, or power-ups of one kind, with their number.</summary>
public sealed class UIContinueListHorizontalUnit : Component
{
    readonly List<Text> _countTexts = [];

    /// <summary>Nodes for all kinds of `ContinueRewardType`, in the order of the enum.</summary>
    readonly List<Node> _items = [];

    public void SetData(ContinueRewardType continueRewardType, int count)
    {
        for (var i = 0; i < _items.Count; i++) _items[i].Active = i == (int)continueRewardType;
        foreach (var text in _countTexts) text.SetNumber(count);
        RefreshSize();
    }

    /// <summary>Fits the size to the item that is shown.</summary>
    public void RefreshSize()
    {
        if (_items.Find(static item => item.Active) is { } shown) Node.Rect!.Size = shown.Rect!.Size;
    }
}
