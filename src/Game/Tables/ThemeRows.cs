namespace Fernwick;

/// A look of the game. Theme 1 is the usual one.
public sealed class ResourceThemeData : ASingleIDData_Int
{
    public string description = "";
}

/// The time in which another theme replaces the usual one.
public sealed class ResourceThemeEventData : ADatedData
{
    [Dependency(DataManager.Key.ResourceThemeData)] public int resourceThemeID;

    public bool IsInTime(DateTime utcTime) => IsWithin(timeType == TimeType.Local ? GameTimeManager.ToLocal(utcTime) : utcTime);
}
