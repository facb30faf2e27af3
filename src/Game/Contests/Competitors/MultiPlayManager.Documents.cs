namespace Fernwick;

/// What the others may know of the player.
public sealed partial class MultiPlayManager
{
    static readonly ContentsOpenType[] contests = [ContentsOpenType.ForestLeague, ContentsOpenType.PonyRace, ContentsOpenType.AllStarArena];

    (int Level, int Score, int Rounds, int Trophies, string? Name) _lastSent;

    /// Whenever the player comes back from a level, or has a new name: nothing is sent twice.
    public void UploadMultiPlayDoc()
    {
        if (FirebaseManager.I is null || Global.ServerUserInfo is not { } player || !player.multiPlayInfo.HasNickName() || !Array.Exists(contests, player.IsOpenContents)) return;
        var document = MakeLeagueDoc(player);
        var standing = (document.currentLevel, document.currentScore, document.currentAllStarPlayCount, document.currentTrophy, document.nickName);
        if (standing == _lastSent) return;
        _lastSent = standing;
        FirebaseManager.I.Cloud.Write(Common.FIRESTORE_LEAGUE_COLLECTION_ID, player.UserUID!, document.Write()).HandleTask("League.AddDoc", isDone =>
        {
            if (!isDone) _lastSent = default;
        });
    }

    static LeagueCollectionFieldData MakeLeagueDoc(ServerUserInfo player)
    {
        var (contests, league, race, arena) = (player.multiPlayInfo, player.multiPlayInfo.forestLeagueInfo, player.multiPlayInfo.ponyRaceInfo, player.multiPlayInfo.allStarInfo);
        var document = new LeagueCollectionFieldData
        {
            documentID = player.UserUID, deviceID = DeviceID, nickName = contests.nickName, countryCode = Global.UserInfo?.countryCode, currentVersion = Common.ApplicationVersion,
            installedTicks = contests.installedTicks, recentLevelClearTime = contests.recentLevelClearTime,
            currentLevel = player.Level, isLastLevel = player.IsOverAllLevel(), currentEpisode = player.CurrentEpisodeID, currentScore = player.ForestLeagueScore,
            forestLeagueLastCycleEndUtcTimeTick = league.forestLeagueLastCycleEndUtcTimeTick,
            forestLeaguePrevCycleEndUtcTimeTick = league.forestLeaguePrevCycleEndUtcTimeTick, forestLeaguePrevScore = league.forestLeaguePrevScore,
            ponyRaceWinnersStreak = race.winnersStreak,
            allStarArenaLastCycleStartTimeTick = arena.arenaStartTimeTick, allStarArenaEnteredTick = arena.arenaEnteredTimeTick,
            currentTrophy = arena.currentTrophy, prevTrophy = arena.prevTrophy, currentAllStarPlayCount = contests.totalAllStarArenaPlayCount,
            currentArenaWinStreakCount = player.GetWinStreakCount(Common.LEVELCATEGORYID_ALLSTARARENA),
            currentMainLevelWinStreakCount = player.GetWinStreakCount(Common.LEVELCATEGORYID_MAIN),
            achievementData = new()
            {
                arenaWinCount = arena.arenaWinCount, arenaAccumulatedTrophy = arena.arenaAccumulatedTrophy, arenaMaxTrophyInCycle = arena.arenaMaxTrophyInCycle,
                arenaMaxWinStreakCount = arena.arenaMaxWinStreakCount, mainLevelMaxWinStreakCount = contests.mainLevelMaxWinStreakCount,
                firstTryClearCount = contests.firstTryClearCount, bingoClearCount = contests.bingoClearCount, grandCarnivalClearCount = contests.grandCarnivalClearCount,
                ponyRaceWinCount = race.ponyRaceWinCount, leagueWinCount = league.leagueWinCount,
                completedIslandCount = player.IsIslandClear(player.CurrentEpisodeID) ? player.CurrentEpisodeID : player.CurrentEpisodeID - 1,
                completedAlbumCount = player.GetCompletedPuzzleCount(),
            },
        };
        document.SetLastUpdatedTime(GameTimeManager.UtcNow);
        return document;
    }
}
