namespace Fernwick;

/// <summary>A row that is valid from one hour to another, in UTC or in the player's local time.</summary>
public abstract class ADatedData : ASingleIDData_Int
{
    public TimeType timeType;
    public int startYear, startMonth, startDay, startHour;
    public int endYear, endMonth, endDay, endHour;

    public DateTime GetStartTime() => new(startYear, startMonth, startDay, startHour, 0, 0);
    public DateTime GetEndTime() => new(endYear, endMonth, endDay, endHour, 0, 0);

    /// <summary>Both ends are inclusive.</summary>
    protected bool IsWithin(DateTime time) => GetStartTime() <= time && time <= GetEndTime();

    /// <summary>Returns whether the times of two rows overlap. One may begin when the other ends.</summary>
    public bool IsConflictTime(ADatedData other) => GetStartTime() < other.GetEndTime() && other.GetStartTime() < GetEndTime();
}
