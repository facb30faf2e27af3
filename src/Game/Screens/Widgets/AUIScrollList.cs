namespace Fernwick;

/// <summary>Rows of data in the ScrollView of the same node. There are only as many row nodes as fit into the view: they are used again
/// while it scrolls. Rows may have different templates and sizes, and several may lie side by side.</summary>
public abstract class AUIScrollList<TUnit, TData> : Component where TUnit : AUIScrollListUnit<TData>
{
    /// <summary>Template of a row, unless `GetUnitPath` returns another one.</summary>
    readonly string _unitPath = "";
    int _unitPerLine = 1;
    float _spacing = 4, _startPadding = 4, _endPadding = 4;

    /// <summary>Distance beyond the edges of the view in which rows are ready.</summary>
    float _margin = 60;

    readonly List<TData> _dataList = [];

    /// <summary>Start of each line. The last value is the start of the next line to come.</summary>
    readonly List<float> _lineStarts = [0];
    readonly Dictionary<int, TUnit> _shown = [];
    readonly Dictionary<string, Stack<TUnit>> _spare = [];
    readonly List<int> _leaving = [];

    public ScrollView ScrollView => field ??= Node.Require<ScrollView>();
    bool IsHorizontal => ScrollView.Horizontal;
    UIRect Content => ScrollView.Content.AddRect();
    float ViewLength => Along(Node.Rect!.Size);
    float Along(Vector2 size) => IsHorizontal ? size.X : size.Y;

    protected virtual string GetUnitPath(TData data) => _unitPath;

    // ---- the data

    public int GetDataCount() => _dataList.Count;
    public TData GetData(int index) => _dataList[index];

    /// <summary>Returns the node that shows this row, or null while the row is out of sight.</summary>
    public TUnit? GetUnit(int index) => _shown.GetValueOrDefault(index);

    public void MakeList(IEnumerable<TData> dataList, bool resetScroll = true)
    {
        _dataList.Clear();
        _dataList.AddRange(dataList);
        Rebuild();
        if (resetScroll) ScrollView.NormalizedPosition = new(0, 1);
        Refresh(hasChanged: true);
    }

    public void Clear() => MakeList([]);
    public void Add(TData data) => Insert(_dataList.Count, data);

    /// <summary>Inserts a row. The view doesn't scroll.</summary>
    public void Insert(int index, TData data)
    {
        if (index < 0 || index > _dataList.Count) Log.Error("UI", "Out of range");
        index = Math.Clamp(index, 0, _dataList.Count);
        _dataList.Insert(index, data);
        MoveUnits(index, 1);
    }

    /// <summary>Shows other data in the row of `data`.</summary>
    public void Replace(TData data, TData next)
    {
        if (_dataList.IndexOf(data) is not (>= 0 and var index)) return;
        _dataList[index] = next;
        if (_shown.TryGetValue(index, out var unit)) unit.SetInfo(index, next);
    }

    /// <summary>Removes the first row with equal data, if there is one.</summary>
    public void Remove(TData data)
    {
        if (_dataList.IndexOf(data) is >= 0 and var index) RemoveAt(index);
    }

    public void RemoveAt(int index)
    {
        if (index < 0 || index >= _dataList.Count)
        {
            Log.Error("UI", "Out of range");
            return;
        }
        if (_shown.Remove(index, out var unit)) PutAway(unit);
        _dataList.RemoveAt(index);
        MoveUnits(index + 1, -1);
    }

    /// <summary>Moves all rows from `first` on, without filling them again.</summary>
    void MoveUnits(int first, int way)
    {
        var units = _shown.ToArray();
        _shown.Clear();
        foreach (var (index, unit) in units) _shown[index >= first ? index + way : index] = unit;
        Measure();
        foreach (var (index, unit) in _shown) Place(unit, index);
        Refresh(hasChanged: true);
    }

    /// <summary>Called when rows have come into sight or gone.</summary>
    protected virtual void OnUnitsChanged() { }

    /// <summary>Fills all visible rows again. Call this after changes within the data; the number of rows must be the same.</summary>
    public void UpdateInfo()
    {
        foreach (var (index, unit) in _shown) unit.SetInfo(index, _dataList[index]);
    }

    // ---- places of the rows

    void Rebuild()
    {
        foreach (var unit in _shown.Values) PutAway(unit);
        _shown.Clear();
        Measure();
    }

    void Measure()
    {
        _lineStarts.Clear();
        var start = _startPadding;
        for (var i = 0; i < _dataList.Count; i += _unitPerLine)
        {
            _lineStarts.Add(start);
            start += LengthOf(_dataList[i]) + _spacing;
        }
        _lineStarts.Add(start);

        var length = start + _endPadding - (_dataList.Count > 0 ? _spacing : 0);
        (Content.AnchorMin, Content.AnchorMax, Content.Pivot) = IsHorizontal
            ? (new(0, 0), new(0, 1), new(0, 0.5f)) : (new Vector2(0, 1), new Vector2(1, 1), new Vector2(0.5f, 1));
        Content.SizeDelta = IsHorizontal ? new(length, 0) : new(0, length);
    }

    /// <summary>Returns where a row begins, from the start of the content.</summary>
    protected float GetUnitStart(int index) => _lineStarts[index / _unitPerLine];

    float LengthOf(TData data) => Along(Template.Get(GetUnitPath(data)).Model.Rect!.Size);

    protected override void OnEnable() => ScrollView.Moved += OnMoved;
    protected override void OnDisable() => ScrollView.Moved -= OnMoved;
    void OnMoved(ScrollView view) => Refresh();

    /// <summary>Rows that have left the view are used again for those that come in.</summary>
    void Refresh(bool hasChanged = false)
    {
        var position = Content.AnchoredPosition;
        var from = (IsHorizontal ? -position.X : position.Y) - _margin;
        var to = from + ViewLength + 2 * _margin;
        var first = Math.Max(0, LineAt(from + _spacing)) * _unitPerLine;
        var end = Math.Min(_dataList.Count, (LineAt(to - 1) + 1) * _unitPerLine);

        _leaving.Clear();
        foreach (var index in _shown.Keys) if (index < first || index >= end) _leaving.Add(index);
        foreach (var index in _leaving)
        {
            _shown.Remove(index, out var unit);
            PutAway(unit!);
        }
        hasChanged |= _leaving.Count > 0;
        for (var index = first; index < end; index++)
        {
            if (_shown.ContainsKey(index)) continue;
            Show(index);
            hasChanged = true;
        }
        if (hasChanged) OnUnitsChanged();
    }

    /// <summary>Returns the index of the item at this point of the view (0 is its start, 1 its end), or `further` units behind it;
    /// -1 if the list is empty.</summary>
    public int GetIndexAt(float viewPos = 0.5f, float further = 0)
    {
        var position = Content.AnchoredPosition;
        var place = (IsHorizontal ? -position.X : position.Y) + ViewLength * viewPos + further + _spacing / 2;
        return Math.Min(Math.Max(0, LineAt(place)) * _unitPerLine, _dataList.Count - 1);
    }

    int LineAt(float place)
    {
        var line = _lineStarts.BinarySearch(place);
        return Math.Min(line >= 0 ? line : ~line - 1, _lineStarts.Count - 2);
    }

    void Show(int index)
    {
        var data = _dataList[index];
        var path = GetUnitPath(data);
        var unit = _spare.GetValueOrDefault(path) is { Count: > 0 } spare ? spare.Pop() : Make(path);
        unit.Node.Active = true;
        Place(unit, index);
        _shown[index] = unit;
        unit.SetInfo(index, data);
    }

    void Place(TUnit unit, int index)
    {
        unit.DataIndex = index;
        var rect = unit.Node.Rect!;
        var across = (index % _unitPerLine + 0.5f) / _unitPerLine;
        var start = _lineStarts[index / _unitPerLine];
        rect.AnchorMin = rect.AnchorMax = IsHorizontal ? new(0, 1 - across) : new(across, 1);
        rect.Pivot = IsHorizontal ? new(0, 0.5f) : new(0.5f, 1);
        rect.AnchoredPosition = IsHorizontal ? new(start, 0) : new(0, -start);
    }

    TUnit Make(string path)
    {
        var unit = Template.Get(path).Instantiate(World, ScrollView.Content).Require<TUnit>();
        unit.Path = path;
        return unit;
    }

    void PutAway(TUnit unit)
    {
        unit.Removed();
        unit.Node.Active = false;
        if (!_spare.TryGetValue(unit.Path, out var spare)) _spare[unit.Path] = spare = new();
        spare.Push(unit);
    }

    // ---- scrolling to a row

    /// <summary>Scrolls so that a point of the row (0 is its start, 1 its end) lies at a point of the view.</summary>
    public void SetFocus(int index, float unitPivot = 0.5f, float viewPos = 0.5f) =>
        ScrollView.NormalizedPosition = FindPosition(index, unitPivot, viewPos);

    public Routine MoveTo(int index, float seconds, float unitPivot = 0.5f, float viewPos = 0.5f) =>
        ScrollView.ScrollTo(FindPosition(index, unitPivot, viewPos), seconds);

    protected Vector2 FindPosition(int index, float unitPivot, float viewPos)
    {
        var surplus = Along(Content.Size) - ViewLength;
        var start = _lineStarts[index / _unitPerLine] + LengthOf(_dataList[index]) * unitPivot - ViewLength * viewPos;
        var part = surplus <= 0 ? 0 : Math.Clamp(start / surplus, 0, 1);
        return new(part, 1 - part);
    }
}

/// <summary>The component on the root of a row's template.</summary>
public abstract class AUIScrollListUnit<TData> : Component
{
    internal string Path = "";

    public int DataIndex { get; internal set; } = -1;

    internal void SetInfo(int index, TData data)
    {
        DataIndex = index;
        OnSetInfo(data);
    }

    internal void Removed()
    {
        DataIndex = -1;
        OnRemoved();
    }

    protected abstract void OnSetInfo(TData data);

    /// <summary>Called when the row is out of sight. The node shows another row next.</summary>
    protected virtual void OnRemoved() { }
}
