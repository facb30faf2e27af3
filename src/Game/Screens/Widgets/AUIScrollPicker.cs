namespace Fernwick;

/// <summary>A drum: the row that stops in the middle of the view is chosen.
/// Paddings in the template let the first and the last row get there.</summary>
public abstract class AUIScrollPicker<TUnit, TData> : AUIScrollList<TUnit, TData> where TUnit : AUIScrollPickerItem<TData>
{
    /// <summary>`SnapSeconds`: time in which the drum turns to a row.
    /// After a throw, `SnapSecondsPerRow` is added for each row, up to `LongestSnap` in all.</summary>
    const float SnapSeconds = 0.25f, SnapSecondsPerRow = 0.06f, LongestSnap = 1;

    /// <summary>Largest number of rows that one throw turns.</summary>
    const int MostRowsInAThrow = 13;

    /// <summary>Distance that counts as arrived, as a part of the whole length.</summary>
    const float Threshold = 0.0001f;

    /// <summary>Scale of the rows beside the chosen one.</summary>
    readonly float _sideScale = 0.62f;
    Routine? _snap;
    int _shownIndex = -1, _chosenIndex = -1, _aim;
    bool _runsOut;

    /// <summary>Raised when another row was chosen, by hand or by code.</summary>
    public event Action<int>? onIndexChanged;

    /// <summary>True while the drum turns or is held.</summary>
    public bool IsPlaying => ScrollView.IsDragging || _snap is { IsRunning: true };

    /// <summary>True while a finger holds the drum, and until it stops after that.</summary>
    protected bool IsThrown => ScrollView.IsDragging || _runsOut && IsPlaying;

    /// <summary>Returns the row in the middle.</summary>
    public int GetIndex() => GetIndexAt();

    /// <summary>The row at which the drum will stop, if it turns by itself; otherwise the one in the middle.</summary>
    public int Aim => _snap is { IsRunning: true } ? _aim : GetIndex();

    public void SnapTo(int index) => SnapTo(index, SnapSeconds, false);

    void SnapTo(int index, float seconds, bool runsOut)
    {
        _runsOut = runsOut;
        _snap = MoveTo(_aim = Math.Clamp(index, 0, GetDataCount() - 1), seconds);
    }

    protected override void OnUpdate()
    {
        if (GetDataCount() == 0) return;
        ScaleRows();
        if (IsPlaying || ScrollView.IsHeld) return;
        var index = GetIndex();
        var way = FindPosition(index, 0.5f, 0.5f) - ScrollView.NormalizedPosition;
        if (ScrollView.Velocity != default || Math.Abs(ScrollView.Horizontal ? way.X : way.Y) > Threshold) RunOut();
        else if (index != _chosenIndex) onIndexChanged?.Invoke(_chosenIndex = index);
    }

    /// <summary>Called when the finger has let go. Turns on to the row at which the throw ends.</summary>
    void RunOut()
    {
        var way = ScrollView.Horizontal ? -ScrollView.WayLeft.X : ScrollView.WayLeft.Y;
        var rows = Math.Clamp(GetIndexAt(0.5f, way) - GetIndex(), -MostRowsInAThrow, MostRowsInAThrow);
        SnapTo(GetIndex() + rows, Math.Min(LongestSnap, SnapSeconds + SnapSecondsPerRow * Math.Abs(rows)), true);
    }

    /// <summary>Makes the row in the middle the largest, and clicks when another one gets there.</summary>
    void ScaleRows()
    {
        var index = GetIndex();
        if (index != _shownIndex && _shownIndex >= 0) World.Sounds.Play("sfx_common_click", 0.35f, 1.25f);
        _shownIndex = index;
        var middle = ScrollView.Node.Rect!.WorldBox.Center;
        for (var i = index - 3; i <= index + 3; i++)
        {
            if (GetUnit(i) is not { } unit) continue;
            var box = unit.Node.Rect!;
            var way = Vector2.Distance(box.WorldPoint(new(0.5f)), middle) / (ScrollView.Horizontal
                ? box.Size.X : box.Size.Y) / ScrollView.Node.WorldMatrix.M11;
            unit.SetSize(float.Lerp(1, _sideScale, Math.Min(1, way)));
        }
    }
}

public abstract class AUIScrollPickerItem<TData> : AUIScrollListUnit<TData>
{
    /// <summary>The part of the row that grows when the row comes to the middle of the view.</summary>
    Group _body = null!;

    internal void SetSize(float size)
    {
        _body.Node.Scale = new(size);
        _body.Alpha = size * size;
    }
}
