namespace Fernwick;

public sealed partial class InGameStartInfo
{
    public void SetLevelCategoryID(int value) => levelCategoryID = value;
    public void SetConsumeCurrencyType(CurrencyType value) => consumeCurrencyType = value;
    public void SetIsConsumed(bool value) => isConsumed = value;
    public void SetApplyContents(bool value) => applyContents = value;
    public void SetUseWinningStreak(bool value) => useWinningStreak = value;
    public void SetShowAdsButton(bool value) => showAdsButton = value;
    public void SetReleaseLevelGroupID(int value) => releaseLevelGroupID = value;
    public void SetReleaseLevel(int value) => releaseLevel = value;
    public void SetFileLevelGroupID(int value) => fileLevelGroupID = value;
    public void SetFileLevelID(int value) => fileLevelID = value;
    public void SetCategoryLevel(int value) => categoryLevel = value;
    public void SetCategoryStage(int value) => categoryStage = value;
    public void SetAllStarArenaRound(int value) => allStarArenaRound = value;
    public void SetLevelCategoryUID(uint value) => levelCategoryUID = value;
    public void SetSaveResult(bool value) => saveResult = value;
    public void SetSpawnAlphabet(bool value) => spawnAlphabet = value;
    public void SetTryDifficultyID(int value) => tryDifficultyID = value;
    public void SetTryDifficultyIndex(int value) => tryDifficultyIndex = value;
    public void SetTryCount(int value) => tryCount = value;
    public void SetBoosterInfos(BoosterInfo[]? value) => boosterInfos = value;
    public void SetPrePlayBoosterInfos(PrePlayBoosterInfo[]? value) => prePlayBoosterInfos = value;
    public void SetWinStreakDataID(int value) => winStreakDataID = value;
    public void SetWinStreakPrePlayBoosterInfos(PrePlayBoosterInfo[]? value) => winStreakPrePlayBoosterInfos = value;
    public void SetAutoPlayMode(bool value) => autoPlayMode = value;
    public void SetAutoPlaySprint(string value) => autoPlaySprint = value;
    public void SetAutoPlayMemo(string value) => autoPlayMemo = value;
    public void SetAutoPlayCount(int value) => autoPlayCount = value;
    public void SetAutoRepeatPrefabPath(string? value) => autoRepeatPrefabPath = value;
    public void SetAutoAIPrefabPath(string? value) => autoAIPrefabPath = value;
    public void SetAutoPlayMachineNumber(int value) => autoPlayMachineNumber = value;
    public void SetAgentMode(bool value) => agentMode = value;
    public void SetCombination2(bool value) => combination2 = value;
    public void SetImpatientInput(bool value) => impatientInput = value;
    public void SetFormalPlay(bool value) => formalPlay = value;
    public void SetAutoModeType(AutoModeType value) => autoModeType = value;
    public void SetDynamicDifficultyID(int value) => dynamicDifficultyID = value;
    public void SetEnterInGameTimeTicks(long value) => enterInGameTimeTicks = value;
    public void SetInGameSkillID(int value) => inGameSkillID = value;
    public void SetTimeBasedInfos(TimeBasedItemType[]? value) => activatedTimeBasedTypes = value;
    public void SetIsForTest(bool value) => IsForTest = value;
}
