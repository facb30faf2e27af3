namespace Fernwick;

/// <summary>Shows the parts of a reward side by side. If there are many, they are smaller, or in several rows.</summary>
public sealed class UIRewardRow : Component
{
    /// <summary>Distance between rows.</summary>
    const float Gap = 18;

    /// <summary>Seconds between the animations of two things that are taken.</summary>
    readonly float _showObtainUnitTerm = 0.2f;

    /// <summary>Template of a thing.</summary>
    Template _unit = null!;
    float _spacing = 16;
    readonly bool _isLeft = false;

    /// <summary>Largest number of things in a row.</summary>
    readonly int _mostInARow = 100;

    /// <summary>True to make all things as wide as the widest text, so that texts side by side don't overlap.</summary>
    readonly bool _fitsTexts = false;

    readonly List<UIRewardIcon> _icons = [];

    /// <summary>Scale at which all things fit into the row's rectangle, at most 1.</summary>
    float _scale;

    public int Rows => (_icons.Count + _mostInARow - 1) / _mostInARow;
    int InARow => Rows == 0 ? 0 : (_icons.Count + Rows - 1) / Rows;

    /// <summary>Size of each thing. With `_fitsTexts`, all things are as wide as the widest text, for example a long time.</summary>
    Vector2 UnitSize => _icons[0].Node.Rect!.Size is var size && _fitsTexts
        ? size with { X = Math.Max(size.X, _icons.Max(static icon => icon.Node.Find<Text>()!.Measure().X)) } : size;

    /// <summary>Width of the longest row.</summary>
    public float Width => _icons.Count == 0 ? 0 : ((UnitSize.X + _spacing) * InARow - _spacing) * _scale;

    /// <summary>Shows that all things are taken, one after the other. If their screen closes meanwhile, this ends at once.</summary>
    public IEnumerator<Wait> ShowObtain()
    {
        List<Routine> shows = [];
        for (var i = 0; i < _icons.Count; i++)
        {
            if (i > 0) yield return Wait.Seconds(_showObtainUnitTerm);
            shows.Add(StartRoutine(_icons[i].ShowObtain()));
        }
        foreach (var show in shows) yield return show;
    }

    public void SetInfo(GameRewardData? reward) => SetInfo(reward is null ? [] : RewardItems.GetRewardIconResultList(reward));

    public void SetInfo(IReadOnlyList<RewardItem> items)
    {
        foreach (var icon in _icons) icon.Node.Destroy();
        _icons.Clear();
        foreach (var item in items)
        {
            var icon = _unit.Instantiate(World, Node).Require<UIRewardIcon>();
            icon.SetInfo(item);
            _icons.Add(icon);
        }
        if (_icons.Count == 0) return;
        var (unit, room, most) = (UnitSize, Node.Rect!.Size, InARow);
        var step = unit + new Vector2(_spacing, Gap);
        _scale = MathF.Min(1, MathF.Min((room.X + _spacing) / (step.X * most), room.Y / (step.Y * Rows - Gap)));
        for (var i = 0; i < _icons.Count; i++)
        {
            _icons[i].SetScale(_scale);
            var (row, column) = (i / most, i % most);
            var beside = Math.Min(most, _icons.Count - row * most);
            var x = _isLeft ? (column + 0.5f) * step.X * _scale - room.X / 2 : (column - (beside - 1) / 2f) * step.X * _scale;
            _icons[i].Node.Rect!.AnchoredPosition = new(x, ((Rows - 1) / 2f - row) * step.Y * _scale);
        }
        foreach (var line in _icons.Chunk(most)) MarkOnce(line, step.X);
    }

    /// <summary>Replaces the level marks of neighbours by one wide mark if they would overlap.</summary>
    static void MarkOnce(UIRewardIcon[] line, float step)
    {
        for (var i = 0; i < line.Length; i++)
        {
            var count = line.Skip(i).TakeWhile(static icon => icon.IsMarked).Count();
            if (count > 1 && line[i].MarkWidth > step) UIRewardIcon.ShareMark(line.AsSpan(i, count), step);
            i += count;
        }
    }
}
