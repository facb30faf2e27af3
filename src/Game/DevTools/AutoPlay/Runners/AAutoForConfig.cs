namespace Fernwick;

/// <summary>Starts the levels of a configuration one after another.
/// Saves the position before each level, so that an interrupted run can go on.</summary>
public abstract class AAutoForConfig : AAuto_InGame_RepeatPlay
{
    bool _hasBegun;

    public AAutoConfig Config { get; private set; } = null!;

    /// <summary>Returns the number of finished plays of the current level.</summary>
    public abstract int GetCurrRepeatForPrint();

    /// <summary>Progress of the run, for the log: "level 3 of 20".</summary>
    protected abstract string Standing { get; }

    public virtual void SetConfig(AAutoConfig config) => Config = config;

    /// <summary>Starts the run at the position that the configuration names.</summary>
    public abstract void Run();

    /// <summary>Called when a level is over. Starts the next one, or ends the run.</summary>
    protected abstract void GoOn();

    protected override void OnUpdate()
    {
        if (UIManager.IsDimmerEnabled() || InGameManager.I is not { } level) return;
        _hasBegun |= level.State is InGameState.Ready or InGameState.Play;
        if (!_hasBegun || level.State != InGameState.End) return;
        _hasBegun = false;
        Log.Info("AutoPlay", $"{NameOf(level.StartInfo)}: {level.ResultID} after {level.GoalManager.ElapsedMoveCount} moves");
        GoOn();
    }

    protected InGameStartInfo MakeStartInfo(LevelNumbers level, int difficultyID)
    {
        var isCurve = ElementIDs.IsDynamicDifficultyID(difficultyID, ConstDataManager.I.Data.dynamicDifficultyIDMin);
        return new()
        {
            autoPlayMode = true, autoPlayMachineNumber = Config.MachineNumber,
            autoPlaySprint = Config.AutoPlaySprint, autoPlayMemo = Config.autoPlayMemo,
            releaseLevelGroupID = level.ReleaseGroup, releaseLevel = level.ReleaseLevel,
            fileLevelGroupID = level.FileGroup, fileLevelID = level.FileLevel,
            tryDifficultyID = isCurve ? 0 : difficultyID, dynamicDifficultyID = isCurve ? difficultyID : 0, inGameSkillID = Config.skillID,
            boosterInfos = [], prePlayBoosterInfos = [],
        };
    }

    protected void StartLevel(InGameStartInfo startInfo)
    {
        SaveContinueAutoFile();
        Log.Info("AutoPlay", $"{NameOf(startInfo)} begins: {Standing}");
        Global.StartInGame_Main(startInfo, error => FinishWithError($"The level {NameOf(startInfo)} can't begin: {error}"));
    }

    static string NameOf(InGameStartInfo startInfo) => $"{startInfo.fileLevelGroupID}/{startInfo.fileLevelID}";

    // ---- continuing after an interruption

    /// <summary>Saves the position of the run. Writes a new file first: if the game is killed meanwhile, the last complete file is left.</summary>
    protected void SaveContinueAutoFile()
    {
        var path = GetContinueAutoFilePath();
        try
        {
            var record = RecordKeeper.I.LoadRecord(RecordKeeper.MakeKey(Config.userID));
            Config.record = record is null ? "" : Json.ObjectToJsonWithTypeHintName(record);
            File.WriteAllText(path + ".new", Json.ObjectToJsonWithTypeHintName(Config, true));
            File.Move(path + ".new", path, true);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error("AutoPlay", $"{path} can't be written.", e);
        }
    }

    protected override void OnFinish()
    {
        try
        {
            File.Delete(GetContinueAutoFilePath());
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error("AutoPlay", $"{GetContinueAutoFilePath()} can't be deleted.", e);
        }
    }

    /// <summary>Returns the path of the file that holds the position of an interrupted run.</summary>
    public static string GetContinueAutoFilePath() => "ContinueAuto.json";
}
