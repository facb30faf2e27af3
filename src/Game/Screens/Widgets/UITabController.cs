namespace Fernwick;

/// A row of tabs of which one is chosen. Each may have a page that is shown with it.
public sealed class UITabController : Component
{
    readonly List<UITabControllerUnit> _units = [];
    readonly List<Node> _pages = [];

    public int SelectedIndex { get; private set; } = -1;

    /// The player has chosen another one.
    public event Action<int>? OnTabChanged;

    protected override void OnStart()
    {
        if (SelectedIndex < 0) Select(0);
    }

    public void Select(int index)
    {
        SelectedIndex = index;
        for (var i = 0; i < _units.Count; i++) _units[i].SetSelected(i == index);
        for (var i = 0; i < _pages.Count; i++) _pages[i].Active = i == index;
    }

    internal void OnBtnUnit(UITabControllerUnit unit)
    {
        var index = _units.IndexOf(unit);
        if (index == SelectedIndex) return;
        Select(index);
        OnTabChanged?.Invoke(index);
    }
}

public sealed class UITabControllerUnit : Component
{
    Node _selectedObject = null!, _deselectedObject = null!;

    public void SetSelected(bool selected) => (_selectedObject.Active, _deselectedObject.Active) = (selected, !selected);
    void OnBtn() => Node.Parent!.FindUp<UITabController>()!.OnBtnUnit(this);
}
