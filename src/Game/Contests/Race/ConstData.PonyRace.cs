namespace Fernwick;

public sealed partial class ConstData
{
    public int ponyRaceObjectiveCount;
    public int ponyRaceParticipationCap;
    public int ponyRaceCloudSearchCount;
    public int ponyRaceSearchTimeInMinutes;
    public int ponyRaceParticipationMin;
    public int ponyRaceParticipationMax;
    public int ponyRaceTargetRanking;
    public int ponyRaceContentsCycle;
    public int[] ponyRaceContentsStartTimeInMinutes = [];
    public int[] ponyRaceContentsLengthInMinutes = [];
    public int ponyRaceDevContentsCycle;
    public int[] ponyRaceDevContentsStartTimeInMinutes = [];
    public int[] ponyRaceDevContentsLengthInMinutes = [];
}
