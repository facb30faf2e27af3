namespace Fernwick;

/// <summary>Invents rivals without the cloud and its invented players (`Crowd`), and lets these rivals win levels.</summary>
public sealed partial class ForestLeagueMatching
{
    /// <summary>Returns the real rivals, and invented ones for the places that are left. One place stays free for the player. In a player's first
    /// leagues, some rivals are always invented.</summary>
    public static List<Competitor> FillForestLeagueUserData(int level, List<Competitor> realUserList, int times)
    {
        var most = Constants.forestLeagueAttendUserCount;
        if (realUserList.Count >= most) return realUserList;
        var names = DataManager.I.GetMultiPlayFakeUserDataList();
        var field = new List<Competitor>();
        if (times <= Constants.forestLeagueEarlyMatchingThreshold)
            for (var i = 1; i <= Constants.forestLeagueEarlyMatchingFakeUserCount; i++)
                field.Add(Make(i, (int)MathF.Round((float)level * DrawShare() / 10000)));
        field.AddRange(realUserList);
        var start = level * DrawShare() / 10000;
        for (var i = 1; field.Count < most - 1; i++) field.Add(Make(i, start));
        return field.GetRange(0, most - 1);

        Competitor Make(int seconds, int start)
        {
            var competitor = MakeFakeUser(names.PopRandom(), start, seconds);
            competitor.fakeTargetLevel = level;
            return competitor;
        }
    }

    /// <summary>Lets the invented rivals win levels until they have a random share of the player's stars.</summary>
    internal static void UpdateForestLeagueFakeUserData(int playerStep, int playerScore, List<Competitor> competitors)
    {
        foreach (var competitor in Advance(competitors, playerStep))
        {
            var most = competitor.startScore + DrawShareOf(playerScore);
            for (int next; (next = competitor.currentScore + PointsOf(competitor.currentLevel)) <= most; competitor.currentLevel++)
                competitor.currentScore = next;
        }
    }

    /// <summary>Returns the invented rivals who win levels now: each rival once for each level of the player. The time of their results is a little
    /// later than the player's, so with equally many stars they are behind.</summary>
    static IEnumerable<Competitor> Advance(List<Competitor> competitors, int playerStep)
    {
        var now = GameTimeManager.UtcNow;
        for (var i = 0; i < competitors.Count; i++)
        {
            var competitor = competitors[i];
            if (!competitor.IsFakeUser() || competitor.lockUpdate) continue;
            competitor.lastUpdateTicks = now.AddSeconds(i + 1).Ticks;
            if (competitor.fakeTargetLevel == playerStep) continue;
            competitor.fakeTargetLevel = playerStep;
            yield return competitor;
        }
    }

    /// <summary>Returns a random share of the player's stars.</summary>
    static int DrawShareOf(int won) => (int)MathF.Round((float)won * World.Current.Random.Range(
        Constants.multiPlayFakeUserScorePermyriadMin, Constants.multiPlayFakeUserScorePermyriadMax) / 10000);

    static int PointsOf(int level)
    {
        var sequence = DataManager.I.GetReleaseLevelData(Constants.releaseLevelGroupID, level) is { } row
            ? DataManager.I.GetTryDifficultySequenceData(row.fileGroup, row.fileLevel) : null;
        return Math.Max(1, Constants.forestLeagueDisplayDifficultyPoint.ElementAtOrDefault((int)(sequence?.displayDifficultyType ?? 0)));
    }

    static int DrawShare() => World.Current.Random.Range(Constants.multiPlayFakeUserLevelPermyriadMin, Constants.multiPlayFakeUserLevelPermyriadMax);
}
