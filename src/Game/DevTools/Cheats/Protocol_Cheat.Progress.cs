namespace Fernwick;

public sealed partial class Protocol_Cheat
{
    static bool ChangeLevel(CheatLine line, PlayerRecord record, DateTime now)
    {
        if (line.GetNumber(1) is not { } level || level == 0) return false;
        var old = record.level;
        record.level = level;
        if (DifficultyRules.GetCurrentSequence(record) is null)
        {
            record.level = old;
            return false;
        }
        Protocol_ChangeLevel.BeginAt(record, level);
        record.UpdateOpenContents(level);
        return true;
    }

    // ---- streaks and difficulty

    static bool SetWinningStreak(CheatLine line, PlayerRecord record, DateTime now) =>
        SetFor(line, record, static (play, value) => play.winStreakCount = value);

    static bool SetWinStreakScore(CheatLine line, PlayerRecord record, DateTime now) =>
        SetFor(line, record, static (play, value) => play.winStreakScore = value);

    static bool SetLoseStreak(CheatLine line, PlayerRecord record, DateTime now) =>
        SetFor(line, record, static (play, value) => play.loseStreakCount = value);

    static bool SetLoseStreakScore(CheatLine line, PlayerRecord record, DateTime now) =>
        SetFor(line, record, static (play, value) => play.loseStreakScore = value);

    static bool SetTryDifficultySignedIndex(CheatLine line, PlayerRecord record, DateTime now) =>
        SetFor(line, record, (play, value) => record.SetTryDifficultySignedIndex(play.levelCategoryID, value));

    static bool SetFor(CheatLine line, PlayerRecord record, Action<UserPlayData, int> set)
    {
        if (line.GetNumber(1) is not { } category || line.GetNumber(2) is not { } value) return false;
        set(record.GetUserPlayData(category), value);
        return true;
    }

    static bool SetWinningStreakForPrePlayBooster(CheatLine line, PlayerRecord record, DateTime now)
    {
        if (line.GetNumber(1) is not { } count) return false;
        record.winStreakCount = record.GetUserPlayData(LevelCategory.Main).winStreakCount = count;
        return true;
    }

    // ---- the merge board

    static bool ResetMergeSpawnerCooltime(CheatLine line, PlayerRecord record, DateTime now) =>
        line.GetNumber(1) is { } slot && record.mergeData is { curUID: not 0 } merge
        && MergeRules.ResetMergeSpawnerCooltimeAt(merge, slot);

    /// <summary>Begins an episode with the spawners of the episode before.</summary>
    static bool ChangeEpisode(CheatLine line, PlayerRecord record, DateTime now)
    {
        if (line.GetNumber(1) is not { } episode || episode < 1 || episode > Episodes.GetLastEpisodeID()) return false;
        var (merge, tables) = (record.mergeData, Global.MergeHost.MergeChains);
        merge.spawnerUserDataList.Clear();
        foreach (var group in DataManager.I.GetEpisodeData(episode - 1)?.spawnerGroupIDs ?? [])
            if (tables.GetSpawnerDataListOf(group) is [var first, ..]) merge.spawnerUserDataList.Add(new() { ID = first.ID });
        EpisodeRules.RefreshEpisode(record, record.FarthestEpisodeID, episode, true);
        record.isPlaying = false;
        return true;
    }
}
