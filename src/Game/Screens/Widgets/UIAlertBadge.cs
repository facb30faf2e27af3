namespace Fernwick;

/// <summary>A mark on an icon, shown while any of its alerts is on.</summary>
public sealed class UIAlertBadge : Component
{
    Node _mark = null!;
    readonly List<AlertType> _alertTypeList = [];

    protected override void OnEnable()
    {
        if (UIAlertManager.I is not { } alerts) return;
        Refresh();
        alerts.onChangedValue += OnChangedValue;
    }

    protected override void OnDisable()
    {
        if (UIAlertManager.I is { } alerts) alerts.onChangedValue -= OnChangedValue;
    }

    void OnChangedValue(AlertType type, bool show) => Refresh();

    void Refresh() => _mark.Active = _alertTypeList.Exists(UIAlertManager.I.IsShowing);
}
