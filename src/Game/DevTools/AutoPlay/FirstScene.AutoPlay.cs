using System.Globalization;
using System.Text.Json;

namespace Fernwick;

/// <summary>Starts unattended play in place of the title, if there is -autoconfigpath, -continueauto or -autoplaymode. With -fastlobby, the popups
/// that greet the player at the fair are answered automatically, in fast motion.</summary>
public sealed partial class FirstScene
{
    // Unattended play runs as fast as the machine can. Only one frame of many is drawn, for somebody who watches.
    const float UnpacedFrameRate = 100_000;
    const int FramesForPicture = 200;

    /// <summary>Marks a world in which unattended play has begun. The mark stays when the game restarts.</summary>
    sealed class HasPlayedItself;

    private partial bool PlaysItself()
    {
        if (GameBuild.IsRelease()) return false;
        if (StartArguments.Current.Find("fastlobby") is not null)
            AutoUI.ExecuteAutoUI(new() { ID = "FastLobbyProcess", setGold = -1, FastLobbyProcess = true }, 60, 0.1f);
        var mode = GetAutoPlayModeData();
        var config = GetAutoConfig(out var isContinue);
        // End with an error, because the title would wait for a player.
        if (mode is null && config is null && StartArguments.Current.Find("autoplaymode") is not null)
            World.App.Fail("A level that plays itself needs -autoplaymode true, and -playdatasheetid, -levelgroup and -level.");
        if (World.App.HasFailed) return true;
        if (mode is null && config is null) return false;
        World.Set(new HasPlayedItself());
        LogScheduler.I.IsAutoPlayMode = true;
        PageManager.I.Push(PageID.Empty, false);
        // `Global` runs the routine, because this scene ends when the level's scenes are loaded.
        Global.I.StartRoutine(Begin(mode, config, isContinue));
        return true;
    }

    static IEnumerator<Wait> Begin(AutoPlayModeData? mode, AAutoConfig? config, bool isContinue)
    {
        var world = World.Current;
        yield return Wait.For(Global.I.ProcessLoadAllManagers());
        if (Global.I.LoadError is { } loadError) world.App.Fail(loadError.Message);
        else if (mode is not null && LevelStarts.GetBriefData(mode.levelGroup, mode.level) is null)
            world.App.Fail($"Not found briefData. Group : {mode.levelGroup}, Level : {mode.level}");
        if (world.App.HasFailed) yield break;
        (world.App.FrameRate, world.App.FramesForPicture) = (UnpacedFrameRate, FramesForPicture);
        world.Scenes.Load("OutGame");
        world.Scenes.Add("InGame");
        yield return Wait.NextFrame;
        world.Get<InGameManager>().ElementObjManager.StaysInPlace = config is { optimized: true };
        if (config is not null) StartInGame(config, isContinue);
        else StartInGame(mode!);
    }

    // ---- one level, without a configuration

    static AutoPlayModeData? GetAutoPlayModeData()
    {
        var arguments = StartArguments.Current;
        if (arguments.Find("playdatasheetid") is not { } sheetID || arguments.Find<bool>("autoplaymode", "AutoPlayMode") is not true
            || arguments.Find<int>("levelgroup", "LevelGroup") is not { } group
            || arguments.Find<int>("level", "Level") is not { } level) return null;
        var mode = new AutoPlayModeData
        {
            playDataSheetID = sheetID, levelGroup = group, level = level, autoPlaySprint = arguments.Find("autoPlaySprint") ?? "",
            tryDifficultyID = arguments.Find<int>("difficulty", "Difficulty") ?? 0,
            spawnAlphabet = arguments.Find<bool>("spawnalphabet", "SpawnAlphabet") ?? false,
            machineNumber = arguments.Find<int>("machineNumber", "MachineNumber") ?? 0,
        };
        mode.playCount = arguments.Find<int>("playcount", "PlayCount") ?? mode.playCount;
        return mode;
    }

    static void StartInGame(AutoPlayModeData mode)
    {
        InGameSelfLauncher.SelectTestUser();
        var isCurve = ElementIDs.IsDynamicDifficultyID(mode.tryDifficultyID, ConstDataManager.I.Data.dynamicDifficultyIDMin);
        Global.StartInGame_Main(new()
        {
            autoModeType = AutoModeType.Single, autoPlayMode = true, autoPlayCount = mode.playCount,
            autoPlayMachineNumber = mode.machineNumber, autoPlaySprint = mode.autoPlaySprint, spawnAlphabet = mode.spawnAlphabet,
            releaseLevelGroupID = mode.levelGroup, fileLevelGroupID = mode.levelGroup, releaseLevel = mode.level, fileLevelID = mode.level,
            tryDifficultyID = isCurve ? 0 : mode.tryDifficultyID, dynamicDifficultyID = isCurve ? mode.tryDifficultyID : 0,
            boosterInfos = [], prePlayBoosterInfos = [],
        }, null);
    }

    // ---- a configuration

    /// <summary>Returns the configuration, or null. `isContinue`: true if an interrupted run goes on,
    /// false for a new run and for each later round.</summary>
    static AAutoConfig? GetAutoConfig(out bool isContinue)
    {
        var arguments = StartArguments.Current;
        var isLater = World.Current.Find<HasPlayedItself>() is not null;
        var mayContinue = bool.TryParse(arguments.FindAlsoInEnvironment("continueauto"), out var value) && value;
        isContinue = mayContinue && !isLater;
        var path = isContinue ? null : arguments.FindAlsoInEnvironment("autoconfigpath");
        if (path is null && mayContinue) path = AAutoForConfig.GetContinueAutoFilePath();
        if (string.IsNullOrEmpty(path) || Read(path) is not { } config) return null;

        if (config.userID == "") config.userID = Path.GetFileNameWithoutExtension(path);
        config.AutoPlaySprint = arguments.Find("autoPlaySprint")
            ?? string.Create(CultureInfo.InvariantCulture, $"{config.userID}_{GameTimeManager.UtcNow:yyMMddHHmmss}");
        config.MachineNumber = arguments.Find<int>("machineNumber", "MachineNumber") ?? 0;
        if (!mayContinue && arguments.Find("autoconfigidnumbering") is { } number) config.userID += $"_{number}";
        if (isLater) config.ResetContinue();
        // The next round begins with a new player, not with the record that was saved for an interruption.
        if (isLater && path == AAutoForConfig.GetContinueAutoFilePath()) config.record = "";
        return config;
    }

    static AAutoConfig? Read(string path)
    {
        try
        {
            return Json.JsonToObjectWithTypeHintName<AAutoConfig>(File.ReadAllText(path)) ?? throw new JsonException("It is empty.");
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            World.Current.App.Fail($"Not found auto config: {path}. {e.Message}");
        }
        catch (JsonException e)
        {
            Log.Error("AutoPlay", $"Cannot convert to AAutoConfig. {path}: {e.Message}");
        }
        return null;
    }

    static void StartInGame(AAutoConfig config, bool isContinue)
    {
        Log.Info("AutoPlay", $"{(isContinue ? "Continue Auto." : "Auto.")} {config.AutoModeType}: {config}");
        if (!SelectPlayer(config, isContinue))
        {
            World.Current.App.Fail($"Cannot continue. Not found UserID : {config.userID}");
            return;
        }
        Global.I.Connect();
        PlayerCalls.CallProtocol_GetPlayerRecord(false, error =>
        {
            if (error != ProtocolErrorCode.Success)
            {
                Log.Error("AutoPlay", $"The player {config.userID} has no record: {error}");
                return;
            }
            var runner = Template.Get($"Auto/ForConfig/{config.AutoModeType}").Instantiate(World.Current, Global.I.Node).Require<AAutoForConfig>();
            runner.SetConfig(config);
            runner.Run();
        });
    }

    /// <summary>Selects the player of the run, with the record from the configuration if there is one.
    /// Returns false if the player of an interrupted run is missing.</summary>
    static bool SelectPlayer(AAutoConfig config, bool isContinue)
    {
        var users = NotesKeeper.I;
        if (!isContinue)
        {
            var isOnReleaseLevel = config.releaseOption == AAutoConfig.ReleaseOptionType.RELEASEGROUP;
            users.RemoveNotes(config.userID);
            users.AddNotes(new() { ID = config.userID, startLevelGroup = config.GetGroupID(), startLevel = 1, isOnReleaseLevel = isOnReleaseLevel,
                languageID = LanguageID.English });
        }
        else if (!users.LoadUserIDListInfo().IDList.Contains(config.userID)) return false;
        users.LoadNotesOrAdd(config.userID);
        var record = Json.JsonToObjectWithTypeHintName<PlayerRecord>(config.record);
        RecordKeeper.I.SaveRecord(RecordKeeper.MakeKey(config.userID), record);
        return true;
    }
}
