namespace Fernwick;

/// <summary>Plays levels from one number to another, each at several difficulties, and several times at each of them.</summary>
public class Auto_Range_TD : AAuto_NonFormal
{
    List<LevelNumbers> _levelList = [];

    /// <summary>Difficulties of the first level. The same difficulties are used for all levels, so that the results can be compared.</summary>
    List<(int ID, int SignedIndex)> _currTryDifficultyIDList = [];
    int _repeat, _currLevelIDIndex, _currTryDifficultyIDIndex, _currRepeatCount;

    protected new AAC_Levels_TD Config => (AAC_Levels_TD)base.Config;

    public override int GetCurrRepeatForPrint() => _currRepeatCount;

    protected override string Standing => $"level {_currLevelIDIndex + 1} of {_levelList.Count}, "
        + $"difficulty {_currTryDifficultyIDIndex + 1} of {_currTryDifficultyIDList.Count}, play {_currRepeatCount + 1} of {Math.Max(1, _repeat)}";

    public override void SetConfig(AAutoConfig config)
    {
        base.SetConfig(config);
        _levelList = FindLevels().FindAll(level => level.Exists && IsInRange(level.NumberFor(Config.releaseOption)));
        if (_levelList.Count > 0) _currTryDifficultyIDList = Config.FindTryDifficulties(_levelList[0]);
    }

    protected virtual List<LevelNumbers> FindLevels() => LevelNumbers.InGroup(Config.releaseOption, Config.GetGroupID());

    bool IsInRange(int level) => (Config.startLevelID == 0 || level >= Config.startLevelID) && (Config.endLevelID == 0 || level <= Config.endLevelID);

    public override void Run()
    {
        _repeat = Config.continueRepeat >= 0 ? Config.continueRepeat : Config.repeat;
        (_currLevelIDIndex, _currTryDifficultyIDIndex) = (Math.Max(0, Config.continueLevelIndex), Math.Max(0, Config.continueTDIndex));
        Start();
    }

    /// <summary>Starts the current level. The number of plays is not saved:
    /// after an interruption, the difficulty begins with its first play again.</summary>
    void Start()
    {
        var level = _levelList.ElementAtOrDefault(_currLevelIDIndex);
        var difficulty = _currTryDifficultyIDList.ElementAtOrDefault(_currTryDifficultyIDIndex);
        if (_currLevelIDIndex >= _levelList.Count || _currTryDifficultyIDIndex >= _currTryDifficultyIDList.Count)
        {
            FinishWithError($"Invalid level info. LevelGroupID : {level.FileGroup}, LevelID : {level.FileLevel}, "
                + $"TryDifficultyID : {difficulty.ID}, TryDifficultyIndex : {difficulty.SignedIndex}");
            return;
        }
        (Config.continueLevelIndex, Config.continueTDIndex, Config.continueRepeat) = (_currLevelIDIndex, _currTryDifficultyIDIndex, _repeat);
        StartLevel(level, difficulty.ID, Config is AAC_Modified ? difficulty.SignedIndex : null);
    }

    protected override void GoOn()
    {
        if (++_currRepeatCount >= _repeat) (_currTryDifficultyIDIndex, _currRepeatCount) = (_currTryDifficultyIDIndex + 1, 0);
        if (_currTryDifficultyIDIndex >= _currTryDifficultyIDList.Count) (_currLevelIDIndex, _currTryDifficultyIDIndex) = (_currLevelIDIndex + 1, 0);
        if (_currLevelIDIndex < _levelList.Count) Start();
        else Finish();
    }
}
