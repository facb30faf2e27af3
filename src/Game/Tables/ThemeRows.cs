namespace Fernwick;

/// Theme 1 is how the game always looks.
public sealed class ResourceThemeData : ASingleIDData_Int
{
    public string description = "";
}

/// When another theme takes its place.
public sealed class ResourceThemeEventData : ADatedData
{
    [Dependency(DataManager.Key.ResourceThemeData)] public int resourceThemeID;

    public bool IsInTime(DateTime utcTime) => IsWithin(timeType == TimeType.Local ? GameTimeManager.ToLocal(utcTime) : utcTime);
}
