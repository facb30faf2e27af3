namespace Fernwick;

public sealed partial class ConstData
{
    public int neverEndingParadeDuration;
    public int neverEndingParadeCooltime;
    public int neverEndingLobbyTimeBasedShowingIntervalCooltime;
    public int neverEndingLobbyTimeBasedIconBadgeCooltime;
}
