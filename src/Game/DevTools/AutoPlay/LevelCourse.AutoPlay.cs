namespace Fernwick;

public sealed partial class LevelCourse
{
    const string DefaultRepeatPath = "Auto/InGame_RepeatPlay", DefaultPlayerPath = "Auto/InGame_Thinking_3";

    /// <summary>Speed of the game's clock; 1 is normal.</summary>
    const float AutoPlayTimeScale = 100;

    /// <summary>Creates the automatic players if they are missing. These players also play all further levels.</summary>
    partial void StartAutoPlay(InGameStartInfo startInfo)
    {
        LogScheduler.I?.AutoPlayer = null;
        if (!startInfo.autoPlayMode) return;
        if (World.Find<AAuto_InGame_RepeatPlay>() is null)
        {
            LogScheduler.I?.SetMaxCount(startInfo.autoPlayCount);
            Make<AAuto_InGame_RepeatPlay>(startInfo.autoRepeatPath, DefaultRepeatPath)?.SetMaxCount(startInfo.autoPlayCount);
        }
        var run = World.Find<AAuto_InGame_RepeatPlay>() as AAutoForConfig;
        (World.Find<AAutoPlayer>() ?? Make<AAutoPlayer>(startInfo.autoPlayerPath, DefaultPlayerPath))?.Init(run?.Config);
        if (run is not null) Log.Info("Level", $"CurrAutoRepeat : {run.GetCurrRepeatForPrint() + 1}");
        World.Clock.Scale = AutoPlayTimeScale;
        NoteAutoPlayer(startInfo);
    }

    /// <summary>Tells the play logs which automatic player plays, and how it was started.</summary>
    void NoteAutoPlayer(InGameStartInfo startInfo)
    {
        if (LogScheduler.I is not { } logs) return;
        logs.AutoPlayer = new()
        {
            autoPlaySprint = startInfo.autoPlaySprint, autoPlayMemo = startInfo.autoPlayMemo,
            AIVersion = $"{World.Find<AAutoPlayer>()?.Version ?? 0}",
            playType = startInfo.autoModeType switch
            {
                AutoModeType.Multi => 1,
                AutoModeType.Range_TD_ID => 2,
                AutoModeType.Range_TD_Index => 3,
                AutoModeType.Single => 4,
                _ => 0,
            },
        };
    }

    T? Make<T>(string? path, string defaultPath) where T : class =>
        Template.Get(string.IsNullOrEmpty(path) ? defaultPath : path).Instantiate(World).Find<T>();
}
