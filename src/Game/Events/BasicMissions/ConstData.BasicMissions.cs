namespace Fernwick;

public sealed partial class ConstData
{
    public int missionMax;
    public int missionRefreshTimeMinute;
}
