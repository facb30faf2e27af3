namespace Fernwick;

/// <summary>A switch with a node for on and one for off.</summary>
public sealed class UIToggle : Component
{
    bool DefaultState { get; set; }
    bool _finishedSet;

    public Node? ObjectOff { get; private set; }
    public Node? ObjectOn { get; private set; }
    public bool CurrState { get; private set; }

    /// <summary>Raised when the player has used the switch.</summary>
    public event Action<bool>? OnBtnClicked;

    protected override void OnCreate()
    {
        if (!_finishedSet) Select(DefaultState);
    }

    public bool Select(bool state)
    {
        _finishedSet = true;
        if (ObjectOff is null && ObjectOn is null)
        {
            Log.Error("UI", "No toggle objects");
            return false;
        }
        CurrState = state;
        ObjectOff?.Active = !state;
        ObjectOn?.Active = state;
        return true;
    }

    public bool Toggle() => Select(!CurrState);

    public void OnBtnToggle()
    {
        if (Toggle()) OnBtnClicked?.Invoke(CurrState);
    }
}
