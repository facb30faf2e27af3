namespace Fernwick;

/// <summary>One level that plays itself `playCount` times, as given on the command line.</summary>
public sealed class AutoPlayModeData
{
    public string playDataSheetID = "";
    public int playCount = 100;
    public int levelGroup;
    public int level;
    public int tryDifficultyID;
    public bool spawnAlphabet;
    public int machineNumber;
    public string autoPlaySprint = "";
}
