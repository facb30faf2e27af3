namespace Fernwick;

/// <summary>Keeps which icons have something new to show. Saved for each player.</summary>
public sealed class UIAlertManager : SingletonComponent<UIAlertManager>
{
    internal sealed class AlertData
    {
        public bool isShowing;
    }

    readonly HashSet<AlertType> _showing = [AlertType.Always];
    string? _userID;

    /// <summary>Raised each time an alert is set, even to the same value.</summary>
    public event Action<AlertType, bool>? onChangedValue;

    public bool IsShowing(AlertType type) => _showing.Contains(type);

    public void Mark(AlertType type, bool show)
    {
        if (type == AlertType.Always) return;
        if (Set(type, show) && _userID is not null)
            LocalSaveManager.I.SetObject(NotesKeeper.MakeAlertKey(_userID, type), new AlertData { isShowing = show });
        onChangedValue?.Invoke(type, show);
    }

    bool Set(AlertType type, bool show) => show ? _showing.Add(type) : _showing.Remove(type);

    /// <summary>Loads the alerts of a player, and saves changes for that player from now on.</summary>
    public void Load(string userID)
    {
        _userID = userID;
        foreach (var type in Enum.GetValues<AlertType>())
        {
            if (type == AlertType.Always) continue;
            var show = LocalSaveManager.I.GetObject<AlertData>(NotesKeeper.MakeAlertKey(userID, type))?.isShowing == true;
            Set(type, show);
            onChangedValue?.Invoke(type, show);
        }
    }
}
