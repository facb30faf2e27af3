namespace Fernwick;

/// <summary>Plays the same level again and again, and keeps the results.</summary>
public sealed class Auto_InGame_RepeatPlay : AAuto_InGame_RepeatPlay
{
    readonly List<ResultInfo> _resultInfoList = [];
    int _count;

    public event Action<ResultInfo>? OnFinishedOneLevel;
    public event Action? OnFinishedAllLevel;

    /// <summary>Returns the results in the order of play.</summary>
    public IEnumerator<ResultInfo> GetResultInfoEnumerator() => _resultInfoList.GetEnumerator();
    public void AddResultInfo(ResultInfo resultInfo) => _resultInfoList.Add(resultInfo);

    protected override void OnUpdate()
    {
        if (UIManager.IsDimmerEnabled() || InGameManager.I is not { State: InGameState.End } manager) return;
        var result = new ResultInfo { resultID = manager.ResultID,
            playTime = (GameTimeManager.UtcNow - manager.Course.PlayStartDateTime).TotalSeconds };
        result.UpdateTrouble();
        AddResultInfo(result);
        OnFinishedOneLevel?.Invoke(result);
        _count++;
        Log.Info("Level", $"RepeatPlay Count : {_count}");
        if (MaxCount < 1 || _count < MaxCount)
        {
            manager.RestartScene();
            return;
        }
        Enabled = false;
        OnFinishedAllLevel?.Invoke();
    }

    public sealed class ResultInfo
    {
        public ResultID resultID;

        /// <summary>Seconds that the level took.</summary>
        public double playTime;

        /// <summary>True if the level was lost, or took far too long.</summary>
        public bool trouble;

        public void UpdateTrouble() => trouble = resultID != ResultID.Clear || playTime > LongestPlayTime;
        public override string ToString() => Mark($"Result:{resultID},PlayTime:{playTime}", trouble);
    }
}
