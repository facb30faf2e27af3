namespace Fernwick;

/// A level that is to play by itself brings its own player.
public abstract partial class AInGameLogic
{
    const string DefaultRepeatPath = "Auto/InGame_RepeatPlay", DefaultAIPath = "Auto/InGame_NoAgentAI1_3";

    /// So much faster than a person may watch.
    const float AutoPlayTimeScale = 100;

    /// The players stay from level to level.
    void StartAutoPlay(InGameStartInfo startInfo)
    {
        if (!startInfo.autoPlayMode) return;
        if (World.Find<AAuto_InGame_RepeatPlay>() is null)
            Make<AAuto_InGame_RepeatPlay>(startInfo.autoRepeatPrefabPath, DefaultRepeatPath)?.SetMaxCount(startInfo.autoPlayCount);
        var run = World.Find<AAuto_InGame_RepeatPlay>() as AAutoForConfig;
        (World.Find<AAuto_InGame_AI>() ?? Make<AAuto_InGame_AI>(startInfo.autoAIPrefabPath, DefaultAIPath))?.Init(run?.Config);
        if (run is not null) Log.Info("Level", $"CurrAutoRepeat : {run.GetCurrRepeatForPrint() + 1}");
        World.Clock.Scale = AutoPlayTimeScale;
    }

    T? Make<T>(string? path, string defaultPath) where T : class => Template.Get(string.IsNullOrEmpty(path) ? defaultPath : path).Instantiate(World).Find<T>();
}
