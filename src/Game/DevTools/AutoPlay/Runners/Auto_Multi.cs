namespace Fernwick;

/// <summary>Plays a list of levels, each several times.</summary>
public sealed class Auto_Multi : AAuto_NonFormal
{
    readonly record struct Entry(LevelNumbers Level, int DifficultyID);

    /// <summary>The levels of each entry in the configuration.</summary>
    readonly List<List<Entry>> _subConfigGroupList = [];
    int _subConfigIndex, _subConfigIndexInGroup, _currRepeatCount;

    new AC_Multi Config => (AC_Multi)base.Config;

    public override int GetCurrRepeatForPrint() => _currRepeatCount;

    protected override string Standing
    {
        get
        {
            var before = _subConfigGroupList.Take(_subConfigIndex).Sum(static group => group.Count) + _subConfigIndexInGroup;
            var all = _subConfigGroupList.Sum(static group => group.Count);
            return $"level {before + 1} of {all}, play {_currRepeatCount + 1} of {Math.Max(1, Config.repeat)}";
        }
    }

    public override void SetConfig(AAutoConfig config)
    {
        base.SetConfig(config);
        foreach (var sub in Config.subConfigs) _subConfigGroupList.Add([.. FindLevels(sub).Select(level => new Entry(level, sub.tryDifficultyID))]);
    }

    /// <summary>Returns the level that the entry names, or all levels of its group that this version of the game has.</summary>
    IEnumerable<LevelNumbers> FindLevels(AC_Multi.SubConfig sub)
    {
        if (sub.levelID != 0) return [LevelNumbers.Of(Config.releaseOption, sub.groupID, sub.levelID)];
        var lastLevel = LevelLookups.GetReleaseVersionData(GameBuild.ApplicationVersion)?.maxLevel ?? int.MaxValue;
        var isRelease = Config.releaseOption == AAutoConfig.ReleaseOptionType.RELEASEGROUP;
        return LevelNumbers.InGroup(Config.releaseOption, sub.groupID).Where(level => !isRelease || level.ReleaseLevel <= lastLevel);
    }

    public override void Run()
    {
        if (Config.subConfigs.Length == 0) FinishWithError("No subConfigs");
        else if (Array.Exists(Config.subConfigs, static sub => sub.groupID == 0)) FinishWithError("Invalid groupID: 0");
        else
        {
            (_subConfigIndex, _subConfigIndexInGroup) = (Math.Max(0, Config.continueIndex), Math.Max(0, Config.continueIndexInGroup));
            _currRepeatCount = Math.Max(0, Config.continueRepeat);
            if (!SkipToLevel()) FinishWithError($"No more subConfig. SubConfigIndex : {_subConfigIndex}");
            else Start();
        }
    }

    /// <summary>Goes on to the next entry of the configuration if the current one has ended or is empty.
    /// Returns false after the last level.</summary>
    bool SkipToLevel()
    {
        while (_subConfigIndex < _subConfigGroupList.Count && _subConfigIndexInGroup >= _subConfigGroupList[_subConfigIndex].Count)
            (_subConfigIndex, _subConfigIndexInGroup) = (_subConfigIndex + 1, 0);
        return _subConfigIndex < _subConfigGroupList.Count;
    }

    void Start()
    {
        var (level, difficultyID) = _subConfigGroupList[_subConfigIndex][_subConfigIndexInGroup];
        (Config.continueIndex, Config.continueIndexInGroup, Config.continueRepeat) = (_subConfigIndex, _subConfigIndexInGroup, _currRepeatCount);
        StartLevel(level, difficultyID);
    }

    protected override void GoOn()
    {
        if (++_currRepeatCount >= Config.repeat) (_subConfigIndexInGroup, _currRepeatCount) = (_subConfigIndexInGroup + 1, 0);
        if (SkipToLevel()) Start();
        else Finish();
    }
}
