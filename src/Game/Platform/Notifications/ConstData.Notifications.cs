namespace Fernwick;

public sealed partial class ConstData
{
    public int localNotiForbiddenHourStart;
    public int localNotiForbiddenHourEnd;
    public int localNotiForbiddenHourRedirected;

    /// <summary>Minutes between a new life and the desktop's reminder.</summary>
    public int localNotiLifeDelayInMinute;
}
