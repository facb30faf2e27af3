namespace Fernwick;

/// One level, to be played by itself so many times, as the command line names it.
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
