namespace Fernwick;

/// <summary>Plays one level after another, each several times, from the current level to the end of the range.</summary>
public sealed class Auto_InGame_RepeatRange : AAuto_InGame_RepeatPlay
{
    readonly List<ResultInfo> _resultInfoList = [];

    public event Action<ResultInfo>? OnFinishedOneLevel;
    public event Action? OnFinishedAllLevel;
    public void AddResultInfo(ResultInfo resultInfo) => _resultInfoList.Add(resultInfo);

    public void Run(int group, int startLevel, int endLevel, int repeat, string autoPlaySprint) =>
        StartRoutine(ProcessRun(group, startLevel, endLevel, repeat, autoPlaySprint));

    IEnumerator<Wait> ProcessRun(int group, int startLevel, int endLevel, int repeat, string autoPlaySprint)
    {
        // Don't quit after a number of logs: this run ends after the last level of the range.
        LogScheduler.I?.SetEnabledQuit(false);
        while (true)
        {
            yield return Wait.NextFrame;
            if (InGameManager.I is not { State: InGameState.End } manager
                || World.Find<AAutoPlayer>() is not Auto_InGame_Thinking { IsRunning: false } player) continue;
            if (player.TotalCount >= repeat)
            {
                Record(manager, player);
                if (!GoToNextLevel(manager.StartInfo, group, startLevel, endLevel, autoPlaySprint)) break;
            }
            manager.RestartScene();
        }
        OnFinishedAllLevel?.Invoke();
    }

    void Record(InGameManager manager, Auto_InGame_Thinking player)
    {
        var result = new ResultInfo
        {
            group = manager.StartInfo.fileLevelGroupID, level = manager.StartInfo.fileLevelID, playCount = player.TotalCount,
            clearCount = player.SuccessCount,
            playTime = (GameTimeManager.UtcNow - manager.Course.PlayStartDateTime).TotalSeconds,
        };
        result.UpdateTrouble();
        AddResultInfo(result);
        OnFinishedOneLevel?.Invoke(result);
        player.TotalCount = player.SuccessCount = player.FailCount = 0;
    }

    /// <summary>Returns false if the range has no further level.</summary>
    static bool GoToNextLevel(InGameStartInfo info, int group, int startLevel, int endLevel, string autoPlaySprint)
    {
        var level = Math.Max(startLevel, info.fileLevelID + 1);
        while (level <= endLevel && LevelStarts.GetBriefData(group, level) is null) level++;
        (info.releaseLevelGroupID, info.fileLevelGroupID, info.releaseLevel, info.fileLevelID, info.autoPlaySprint) =
            (group, group, level, level, autoPlaySprint);
        return level <= endLevel;
    }

    public sealed class ResultInfo
    {
        public int group;
        public int level;
        public int playCount;
        public int clearCount;

        /// <summary>Seconds of the last play.</summary>
        public double playTime;

        /// <summary>True if the level was never won, or took far too long.</summary>
        public bool trouble;

        public void UpdateTrouble() => trouble = clearCount < 1 || playTime > playCount * LongestPlayTime;
        public override string ToString() => Mark($"Level:{level},ClearCount:{clearCount},PlayTime:{playTime}", trouble);
    }
}
