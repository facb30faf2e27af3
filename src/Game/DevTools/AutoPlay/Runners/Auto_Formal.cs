namespace Fernwick;

/// <summary>Plays the game's levels in their order. The player pays for levels and keeps their rewards.
/// Each round begins at the title with a new player.</summary>
public sealed class Auto_Formal : AAutoForConfig
{
    /// <summary>Counts the rounds that are left, including this one. Stays in the world when the game restarts.</summary>
    sealed class Rounds(int repeat, int left)
    {
        internal readonly int Repeat = repeat;
        internal int Left = left;
    }

    List<int> _levelIDList = [];
    int _lastPlayedLevelGroup, _lastPlayedLevel, _levelPlayedCount;

    new AC_Formal Config => (AC_Formal)base.Config;
    Rounds Round => World.Get<Rounds>();
    static PlayerView Player => Global.Player!;

    public override int GetCurrRepeatForPrint() => Round.Repeat - Round.Left;
    protected override string Standing =>
        $"level {Player.Level}, try {_levelPlayedCount}, round {GetCurrRepeatForPrint() + 1} of {Math.Max(1, Round.Repeat)}";

    public override void SetConfig(AAutoConfig config)
    {
        base.SetConfig(config);
        if (World.Find<Rounds>() is null) World.Set(new Rounds(Config.repeat, Config.continueRepeat >= 1 ? Config.continueRepeat : Config.repeat));
        _levelIDList = LevelNumbers.InGroup(Config.releaseOption, Config.GetGroupID()).ConvertAll(level => level.NumberFor(Config.releaseOption));
    }

    public override void Run()
    {
        Log.Info("AutoPlay", $"Remain formal repeat count : {Round.Left}");
        if (Config.startLevel < 1 && Config.continueLevel < 1) GoOn();
        else ChangeLevel(Math.Max(Config.startLevel, Config.continueLevel));
    }

    protected override void GoOn()
    {
        var (group, level) = (Player.LevelGroupID, Player.Level);
        var isTriedAgain = (group, level) == (_lastPlayedLevelGroup, _lastPlayedLevel);
        var isStuck = Config.levelTryMax >= 1 && isTriedAgain && _levelPlayedCount >= Config.levelTryMax;
        var next = GetNextLevel(level);
        if (IsBehindEnd(level)) CallFinish();
        else if (Exists(group, level) && !isStuck) PlayCurrentLevel();
        else if (next > 0 && !IsBehindEnd(next) && Exists(group, next)) ChangeLevel(next);
        else CallFinish();
    }

    bool IsBehindEnd(int level) => Config.endLevel >= 1 && level > Config.endLevel;

    static bool Exists(int group, int level)
    {
        var fileGroup = LevelFiles.GetFileLevelGroupIDWithReleaseCheck(group, level, false);
        return LevelStarts.GetBriefData(fileGroup, LevelFiles.GetFileLevelWithReleaseCheck(group, level, false)) is not null;
    }

    /// <summary>Returns the first level after `currLevel`, or 0 if there is none.</summary>
    int GetNextLevel(int currLevel)
    {
        var index = _levelIDList.IndexOf(currLevel);
        return index >= 0 ? _levelIDList.ElementAtOrDefault(index + 1) : _levelIDList.Find(level => level > currLevel);
    }

    void ChangeLevel(int level) => ProtocolManager.I.Ask<AResponseParam>(
        ProtocolID.ChangeLevel, new Protocol_ChangeLevel.RequestParam { levelID = level },
        _ => PlayerCalls.CallProtocol_GetPlayerRecord(false, _ => PlayCurrentLevel()),
        error => FinishWithError($"Failed changing level: {error}"));

    void PlayCurrentLevel()
    {
        var (group, level) = (Player.LevelGroupID, Player.Level);
        _levelPlayedCount = (group, level) == (_lastPlayedLevelGroup, _lastPlayedLevel) ? _levelPlayedCount + 1 : 1;
        (_lastPlayedLevelGroup, _lastPlayedLevel) = (group, level);
        (Config.continueRepeat, Config.continueLevel) = (Round.Left, level);
        var startInfo = MakeStartInfo(new(Player.GetFileLevelGroupID(), Player.GetFileLevel(), group, level), 0);
        startInfo.saveResult = startInfo.formalPlay = true;
        StartLevel(startInfo);
    }

    void CallFinish()
    {
        if (Round.Left < 2)
        {
            Finish();
            return;
        }
        Config.continueRepeat = --Round.Left;
        SaveContinueAutoFile();
        Node.Destroy();
        Global.I.RestartApplication();
    }
}
