namespace Fernwick;

/// <summary>Sends the player's document, which tells other players about them.</summary>
public sealed partial class ContestManager
{
    static readonly ContentsOpenType[] _contests = [ContentsOpenType.ForestLeague, ContentsOpenType.PonyRace, ContentsOpenType.AllStarArena];

    const float SecondsBetweenTries = 10;

    Routine? _retry;

    /// <summary>Ends when the cloud has answered the last document. The next document waits for this:
    /// otherwise the older one could arrive last and stay.</summary>
    Task _lastWrite = Task.CompletedTask;

    (string? ID, int Level, int Episode, int Islands, int Albums, int Score, int Rounds, int Trophies, string? Name, int Face, string? Time,
        string Account) _lastSent;

    /// <summary>True if the player has a nickname and at least one contest is open. Otherwise the player isn't shown to other players.</summary>
    static bool CanBeMet => CloudLink.I is not null && Global.Player is { } player && player.Contests.HasNickName()
        && Array.Exists(_contests, player.IsOpenContents);

    /// <summary>Sends the player's document if it has changed, or if it was last sent in an earlier period of ten minutes: after many wins, the
    /// server may have accepted only a part of them. Called after each level, at each arrival, and after a finished island
    /// or puzzle, and a new nickname.</summary>
    public void UploadMultiPlayDoc()
    {
        if (!CanBeMet) return;
        if (MustWait)
        {
            TryLater();
            return;
        }
        var document = MakeLeagueDoc(Global.Player!);
        var standing = (document.documentID, document.currentLevel, document.currentEpisode, document.achievementData!.completedIslandCount,
            document.achievementData.completedAlbumCount, document.currentScore, document.currentAllStarPlayCount, document.currentTrophy,
            document.nickName, document.face, document.lastUpdateHour, CloudLink.I.Cloud.AccountPass);
        var isNewDay = HasDayPassed();
        if (standing == _lastSent && !isNewDay) return;
        _lastSent = standing;
        var (cloud, id, fields) = (CloudLink.I.Cloud, document.documentID!, document.Write());
        cloud.Write(CloudNames.BaseUsersCollectionID, id, MakeProfile(fields, cloud.User))
            .HandleTask("Team.UploadBaseUser.Set", static _ => { });
        var writing = WriteOwn(_lastWrite, cloud, id, fields);
        _lastWrite = writing;
        writing.HandleTask("League.AddDoc", (isAnswered, isOwn) =>
        {
            if (isOwn) return;
            _lastSent = default;
            if (isAnswered && !CloudLink.I.TakeOtherID(id)) return;
            TryLater();
        });
    }

    /// <summary>The day on which the document was last sent. It is sent on every day with a visit,
    /// because searches only find players who were seen lately.</summary>
    public sealed class LapseOfDate
    {
        public int lastUpdatedYear, lastUpdatedDayOfYear;
    }

    static bool HasDayPassed()
    {
        const string Key = LocalSaveManager.Key.LapseOfDate;
        var (now, last) = (GameTimeManager.UtcNow, NotesKeeper.I.GetObject<LapseOfDate>(Key));
        if (last is not null && (last.lastUpdatedYear, last.lastUpdatedDayOfYear) == (now.Year, now.DayOfYear)) return false;
        NotesKeeper.I.SetObject(Key, new LapseOfDate { lastUpdatedYear = now.Year, lastUpdatedDayOfYear = now.DayOfYear });
        return true;
    }

    /// <summary>Returns false if the player's ID belongs to somebody else in the cloud.
    /// A document that the cloud refuses counts as sent: it is sent again only after a change.</summary>
    static async Task<bool> WriteOwn(Task lastWrite, ICloud cloud, string id, Fields fields)
    {
        var account = cloud.AccountPass;
        await lastWrite.ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
        // Send nothing if the player has signed in or out meanwhile: the document is that of the account before.
        if (cloud.AccountPass != account) return true;
        try
        {
            await cloud.Write(CloudNames.LeagueCollectionID, id, fields);
            return true;
        }
        catch (HttpRequestException e) when (e.StatusCode == System.Net.HttpStatusCode.Forbidden)
        {
            return false;
        }
        catch (HttpRequestException e) when (e.StatusCode == System.Net.HttpStatusCode.BadRequest)
        {
            Log.Warning("Cloud", $"The others don't hear of the player: {e.Message}");
            return true;
        }
    }

    /// <summary>True until the account's record has come: its game may have gone on elsewhere, and others would see the older one. Also while the
    /// player is asked whether the server has moved: a newcomer there would take the ID of the player's own account.</summary>
    static bool MustWait =>
        CloudLink.I is { IsSignedIn: true, IsFirstSyncCompleted: false, IsPassRefused: false } or { Servers.FormerAddress: not "" };

    void TryLater()
    {
        if (_retry is not { IsRunning: true }) _retry = ProtocolManager.I.StartRoutine(ProcessRetry());
    }

    IEnumerator<Wait> ProcessRetry()
    {
        do yield return Wait.RealSeconds(SecondsBetweenTries);
        while (MustWait);
        UploadMultiPlayDoc();
    }

    static PlayerDocument MakeLeagueDoc(PlayerView player)
    {
        var (contests, league, race, arena) = (player.Contests, player.Contests.forestLeagueData, player.Contests.ponyRaceData,
            player.Contests.allStarData);
        var (startScore, leagueEnd) = contests.LeagueForOthers;
        var document = new PlayerDocument
        {
            documentID = player.UserUID, deviceID = DeviceID, nickName = MakePlainName(contests.nickName), face = contests.face,
            countryCode = Global.Notes?.countryCode, currentVersion = GameBuild.ApplicationVersion,
            installedTicks = contests.installedTicks, recentLevelClearTime = contests.recentLevelClearTime,
            currentLevel = player.Level, isLastLevel = player.IsOverAllLevel(), currentEpisode = player.FarthestEpisodeID,
            startScore = startScore, currentScore = player.ForestLeagueScore, forestLeagueLastCycleEndUtcTicks = leagueEnd,
            forestLeaguePrevCycleEndUtcTicks = league.forestLeaguePrevCycleEndUtcTicks, forestLeaguePrevScore = league.forestLeaguePrevScore,
            ponyRaceWinnersStreak = race.winnersStreak,
            allStarArenaLastCycleStartTicks = arena.arenaStartTicks, allStarArenaEnteredTicks = arena.arenaEnteredTicks,
            currentTrophy = player.CreateMyArenaData().currentTrophy, prevTrophy = arena.prevTrophy,
            currentAllStarPlayCount = contests.totalAllStarArenaPlayCount,
            currentArenaWinStreakCount = player.GetUserPlayData(LevelCategory.AllStarArena).winStreakCount,
            currentMainLevelWinStreakCount = player.GetUserPlayData(LevelCategory.Main).winStreakCount,
            achievementData = new()
            {
                arenaWinCount = arena.arenaWinCount, arenaAccumulatedTrophy = arena.arenaAccumulatedTrophy,
                arenaMaxTrophyInCycle = arena.arenaMaxTrophyInCycle,
                arenaMaxWinStreakCount = arena.arenaMaxWinStreakCount, mainLevelMaxWinStreakCount = contests.mainLevelMaxWinStreakCount,
                firstTryClearCount = contests.firstTryClearCount, bingoClearCount = contests.bingoClearCount,
                grandCarnivalClearCount = contests.grandCarnivalClearCount,
                ponyRaceWinCount = race.ponyRaceWinCount, leagueWinCount = league.leagueWinCount,
                completedIslandCount = player.IsIslandClear(player.FarthestEpisodeID) ? player.FarthestEpisodeID : player.FarthestEpisodeID - 1,
                completedAlbumCount = player.GetCompletedPuzzleCount(),
            },
        };
        document.SetLastUpdatedTime(GameTimeManager.UtcNow);
        return document;
    }

    /// <summary>Returns the player's profile, which is for the people who run the server.
    /// It repeats fields of the document, but under other numbers.</summary>
    static Fields MakeProfile(Fields league, string user)
    {
        var profile = new Fields { [PlayerFields.ProfileSignIns] = new List<object?> { user } };
        foreach (var (number, value) in league) if (PlayerFields.InProfile.TryGetValue(number, out var other)) profile[other] = value;
        return profile;
    }
}
