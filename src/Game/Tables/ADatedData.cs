namespace Fernwick;

/// A row that holds from one hour to another, read as UTC or as the player's own time.
public abstract class ADatedData : ASingleIDData_Int
{
    public TimeType timeType;
    public int startYear, startMonth, startDay, startHour;
    public int endYear, endMonth, endDay, endHour;

    public DateTime GetStartTime() => new(startYear, startMonth, startDay, startHour, 0, 0);
    public DateTime GetEndTime() => new(endYear, endMonth, endDay, endHour, 0, 0);

    /// Both ends belong to the time.
    protected bool IsWithin(DateTime time) => GetStartTime() <= time && time <= GetEndTime();

    /// One that begins when the other ends is no conflict.
    public bool IsConflictTime(ADatedData other) => GetStartTime() < other.GetEndTime() && other.GetStartTime() < GetEndTime();
}
