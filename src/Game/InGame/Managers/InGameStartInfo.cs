namespace Fernwick;

/// Everything that a level start needs to know.
public sealed class InGameStartInfo
{
    public int fileLevelGroupID = 1;
    public int fileLevelID = 1;
    public bool autoPlayMode;
    public bool agentMode;
}
