namespace Fernwick;

public sealed partial class InGameStartInfo
{
    public void SetAllStarArenaRound(int value) => allStarArenaRound = value;
    public void SetCombination2(bool value) => combination2 = value;
    public void SetInGameSkillID(int value) => inGameSkillID = value;
    public void SetIsForTest(bool value) => IsForTest = value;
}
