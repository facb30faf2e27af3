namespace Fernwick;

/// <summary>Shows one of several nodes. Can be used as a switch with several positions.</summary>
public sealed class UIMultiToggle : Component
{
    readonly List<Node> _objects = [];
    readonly int _defaultIndex = 0;

    public int CurrIndex { get; private set; } = -1;

    /// <summary>Raised when the player has switched to the next node.</summary>
    public event Action<int>? OnBtnClicked;

    protected override void OnCreate()
    {
        if (CurrIndex < 0) Select(_defaultIndex);
    }

    public bool Select(int index)
    {
        if (index < 0 || index >= _objects.Count)
        {
            Log.Error("UI", _objects.Count == 0 ? "No toggle objects" : $"Invalid toggle index : {index}. Objects length : {_objects.Count}");
            return false;
        }
        CurrIndex = index;
        for (var i = 0; i < _objects.Count; i++) _objects[i].Active = i == index;
        return true;
    }

    public bool Toggle() => Select(CurrIndex + 1 < _objects.Count ? CurrIndex + 1 : 0);

    public void OnBtnToggle()
    {
        if (Toggle()) OnBtnClicked?.Invoke(CurrIndex);
    }
}
