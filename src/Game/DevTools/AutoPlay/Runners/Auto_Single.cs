namespace Fernwick;

/// <summary>Plays one level again and again.</summary>
public sealed class Auto_Single : AAuto_NonFormal
{
    int _currRepeatCount;

    new AC_Single Config => (AC_Single)base.Config;

    public override int GetCurrRepeatForPrint() => _currRepeatCount;
    protected override string Standing => $"play {_currRepeatCount + 1} of {Math.Max(1, Config.repeat)}";

    public override void Run()
    {
        _currRepeatCount = Math.Max(0, Config.continueRepeat);
        Start();
    }

    void Start()
    {
        var level = LevelNumbers.Of(Config.releaseOption, Config.groupID, Config.levelID);
        Config.continueRepeat = _currRepeatCount;
        if (level.Fits(Config.releaseOption)) StartLevel(level, Config.tryDifficultyID);
        else FinishWithError($"The level {Config.groupID}/{Config.levelID} is excluded by {Config.releaseOption}.");
    }

    protected override void GoOn()
    {
        if (++_currRepeatCount < Config.repeat) Start();
        else Finish();
    }
}
