namespace Fernwick;

/// <summary>A row of tabs, one of which is selected.</summary>
public sealed class UITabController : Component
{
    readonly List<UITabControllerUnit> _units = [];
    UITabControllerUnit? _selectedUnit;

    /// <summary>Raised when the player has selected another tab.</summary>
    public event Action<int>? OnTabChanged;

    public int SelectedIndex => _selectedUnit?.Index ?? -1;

    protected override void OnCreate()
    {
        if (_units.Count == 0) Init();
        if (_selectedUnit is null && _units.Count > 0) Select(0);
    }

    /// <summary>Finds the tabs on this node and below it. Call this after tabs were added or removed.</summary>
    public void Init()
    {
        _units.Clear();
        Node.FindAll(_units);
        _selectedUnit = null;
        for (var i = 0; i < _units.Count; i++) _units[i].Init(i, unit => Select(unit.Index, true));
    }

    public void Select(int index, bool callEvent = false)
    {
        if (Find(index) is not { } unit) return;
        _selectedUnit?.Deselect();
        _selectedUnit = unit;
        unit.Select();
        if (callEvent) OnTabChanged?.Invoke(index);
    }

    public void SetActive(int index, bool isActive) => Find(index)?.SetActive(isActive);
    public void SetEnabled(int index, bool isEnabled) => Find(index)?.SetEnabled(isEnabled);

    UITabControllerUnit? Find(int index)
    {
        if (_units.Count == 0) Init();
        if (index >= 0 && index < _units.Count) return _units[index];
        Log.Error("UI", $"Out of index. Index : {index}, Length : {_units.Count}");
        return null;
    }
}

/// <summary>A tab of a `UITabController`.</summary>
public sealed class UITabControllerUnit : Component
{
    /// <summary>`_selectedObject`: shown while this tab is selected. `_deselectedObject`: shown while another tab is. Both may lie outside the tab,
    /// for example in front of a sheet and behind it.</summary>
    Node _selectedObject = null!, _deselectedObject = null!;

    // `_enabledObject`: shown while the tab can be selected. `_disabledObject`: shown while it can't.
    Node? _enabledObject = null, _disabledObject = null;
    Action<UITabControllerUnit>? _onBtnUnit;
    bool _isActive = true;

    public int Index { get; private set; } = -1;
    bool _isSelected;

    internal void Init(int index, Action<UITabControllerUnit> onBtnUnit)
    {
        (Index, _onBtnUnit) = (index, onBtnUnit);
        Deselect();
    }

    public void OnBtnSelect() => _onBtnUnit?.Invoke(this);

    internal void Select() => Show(true);
    internal void Deselect() => Show(false);

    void Show(bool isSelected)
    {
        _isSelected = isSelected;
        (_selectedObject.Active, _deselectedObject.Active) = (_isActive && isSelected, _isActive && !isSelected);
    }

    internal void SetActive(bool isActive)
    {
        _isActive = isActive;
        Show(_isSelected);
    }

    internal void SetEnabled(bool isEnabled)
    {
        _enabledObject?.Active = isEnabled;
        _disabledObject?.Active = !isEnabled;
    }
}
