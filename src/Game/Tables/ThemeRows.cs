namespace Fernwick;

/// <summary>A look of the game. Theme 1 is the usual one.</summary>
public sealed class ResourceThemeData : ASingleIDData_Int
{
    public string description = "";
}

/// <summary>The time in which another theme replaces the usual one.</summary>
public sealed class ResourceThemeEventData : ADatedData
{
    [Dependency(DataManager.Key.ResourceThemeData)] public int resourceThemeID;

    public bool IsInTime(DateTime utcTime) => IsWithin(timeType == TimeType.Local ? GameTimeManager.ToLocal(utcTime) : utcTime);
}
