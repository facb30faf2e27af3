using Fernwick;

namespace Game.Tests;

/// <summary>A player in contests with invented players, with the real rules and tables but without screens.</summary>
sealed class Contestant : IDisposable
{
    /// <summary>Waits long, because other tests may use the threads that the cloud needs.</summary>
    static readonly FetchData _patient = new(120, 1);

    /// <summary>Average stars for a level, with winning streaks and hard levels.</summary>
    const double StarsOfLevel = 1.75;

    readonly RuleWorld _world;
    readonly Random _random;

    public bool NeverLoses { get; init; }
    public double MinutesForLevel { get; init; } = 4;

    public static PlayerRecord.ContestData Contests => Global.Player!.Contests;
    public DateTime Now { get => _world.Now; set => _world.Now = value; }

    /// <summary>`usualPace`: levels that the player has won on each of the `days` until now.</summary>
    public Contestant(DateTime now, double usualPace, int days, Random random)
    {
        (_random, _world) = (random, new((ulong)random.Next(1, int.MaxValue)));
        _world.Now = now;
        var level = (int)(usualPace * (days + 1));
        _world.WithPlayer(new()
        {
            userID = "guest2", userUID = $"guest2_{now.AddDays(-days).Ticks}", level = level, levelGroupID = 1, useReleaseLevel = true,
            nextMissionUID = 1, surplusLifeDataList = [], contests = new() { nickName = "Ann", installedTicks = now.AddDays(-days).Ticks },
        }).With([.. Enum.GetValues<ContentsOpenType>().Select(static (type, i) => new ContentsOpenData
        {
            ID = i, contentsOpenType = type,
            openLevel = type is ContentsOpenType.ForestLeague or ContentsOpenType.PonyRace or ContentsOpenType.AllStarArena
                or ContentsOpenType.WinningStreak ? 1 : 100_000,
        })]);
        _ = new Node(World.Current).Add(new CustomLocalSaveManager(""));
        Disconnect();
        Global.UpdatePlayer(RuleWorld.Record);
    }

    /// <summary>Replaces the cloud by a new one, which hasn't told the time yet. Clouds with the same `chance` invent the same players.</summary>
    public void Disconnect(int? chance = null)
    {
        var crowd = new Crowd([.. DataManager.I.GetMultiPlayFakeUserDataList().Select(static row => row.nickName)],
            LevelLookups.GetReleaseVersionData(GameBuild.ApplicationVersion)!.maxLevel, new(chance ?? _random.Next()))
        {
            Places = new(DataManager.I.GetDatas<CountrySettingData>()
                .Where(static row => row.useCountryRanking).Select(static row => row.country)),
        };
        _ = new CloudLink(new LocalCloud("me", crowd, () => _world.Now, ""));
    }

    public void Dispose() => _world.Dispose();
    public void Until(Func<bool> condition) => _world.Until(condition);

    /// <summary>Returns the place in a league of a player who wins `now` levels a day.
    /// `before`: levels a day in the last league; 0 if this is the first one.</summary>
    public static int PlayLeague(double before, double now, Random random, bool hasWonAll = false, int? dayOff = null,
        int strength = 0)
    {
        var monday = new DateTime(2027, 1, 4, 8, 0, 0, DateTimeKind.Utc).AddDays(7 * random.Next(100)).AddMinutes(random.Next(600));
        using var player = ComeToLeague(monday, before > 0 ? 1 + 10 * random.NextDouble() : now, before, random, hasWonAll, strength);
        for (var day = 0; day < 6; day++)
        {
            if (day != dayOff) player.WinLevels((int)(now + random.NextDouble()));
            player.Now = monday.Date.AddDays(day + 1).AddHours(8 + 2 * random.NextDouble());
        }
        player.Now = monday.Date.AddDays(7);
        Assert.True(player.Fetch(Global.ContestManager.ForestLeague));
        return Contests.CalculateForestLeagueRanking();
    }

    /// <summary>`before`: levels won a day in the last league; 0 if this is the first one.</summary>
    public static Contestant ComeToLeague(DateTime now, double usualPace, double before, Random random, bool hasWonAll, int strength = 0)
    {
        var player = new Contestant(now, usualPace, 20 + random.Next(20), random);
        if (hasWonAll) RuleWorld.Record.level = LevelLookups.GetReleaseVersionData(GameBuild.ApplicationVersion)!.maxLevel + 1;
        var league = RuleWorld.Record.contests.forestLeagueData;
        (league.attendedCount, league.lastLeagueStars) = before > 0 ? (2, (int)(before * StarsOfLevel * 6)) : (0, 0);
        league.company = strength;
        Global.UpdatePlayer(RuleWorld.Record);
        player.EnterLeague();
        return player;
    }

    /// <summary>Returns the places in a league and in an arena of a player who begins well on the first day and comes back after `days`.</summary>
    public static (int League, int Arena) ComeBackAfter(int days)
    {
        var start = new DateTime(2027, 3, 1, 9, 0, 0, DateTimeKind.Utc);
        using var player = new Contestant(start, 5, 12, new(3));
        var (league, arena) = (Global.ContestManager.ForestLeague, Global.ContestManager.AllStarArena);
        player.EnterLeague();
        player.WinLevels(12);
        player.Now = start.AddDays(1);
        player.EnterArena();
        RuleWorld.Record.contests.allStarData.currentTrophy = 8;
        player.Now = start.AddDays(days);
        Assert.True(player.Fetch(league) && player.Fetch(arena));
        return (Contests.CalculateForestLeagueRanking(), Global.Player!.CalculateAllStarArenaRanking());
    }

    public void EnterLeague()
    {
        Assert.True(PlayerRecord.ContestData.GetForestLeagueContentsCycleTime(Now, out var from, out var to));
        Assert.True(Prepare(Global.ContestManager.ForestLeague));
        Ask(ProtocolID.ForestLeagueProgressSequence,
            new Protocol_ForestLeagueProgressSequence.RequestParam { nextSeq = ForestLeagueSequence.IsPlaying, leagueStart = from, leagueEnd = to });
    }

    public void EnterRace()
    {
        Assert.True(Prepare(Global.ContestManager.PonyRace));
        Ask(ProtocolID.PonyRaceProgressSequence,
            new Protocol_PonyRaceProgressSequence.RequestParam { nextSeq = PonyRaceSequence.IsPlaying, raceStartTicks = Now.Ticks });
    }

    public void EnterArena()
    {
        Assert.True(AllStarArenaRules.GetAllStarArenaContentsCycleTime(Now, out var opened, out var closed));
        Ask(ProtocolID.AllStarArenaProgressSequence, new Protocol_AllStarArenaProgressSequence.RequestParam
        {
            nextSeq = AllStarArenaSequence.IsPlaying, arenaStart = opened, arenaEnd = closed, arenaEntered = Now,
        });
        Assert.True(Prepare(Global.ContestManager.AllStarArena));
    }

    /// <summary>Enters the arena with this number, some hours after its beginning. `lastRounds`: rounds won in the last arena.</summary>
    public static Contestant ComeToArena(int number, double hours, Random random, int lastRounds = 0, int champion = 0)
    {
        var player = new Contestant((Crowd.FirstArena + number * Crowd.ArenaLength).AddHours(hours), 8, 30, random);
        player.Until(static () => ContestManager.IsConnected);
        (RuleWorld.Record.contests.allStarData.lastRounds, RuleWorld.Record.contests.allStarData.championStrength) = (lastRounds, champion);
        Global.UpdatePlayer(RuleWorld.Record);
        player.Ask(ProtocolID.AllStarArenaProgressSequence, new Protocol_AllStarArenaProgressSequence.RequestParam());
        player.EnterArena();
        return player;
    }

    /// <summary>Returns the player's place in an arena, and the trophies of the rivals after the first day and at the end. The player enters some
    /// hours after the beginning, and wins each try with this `chance`.
    /// `rounds`: rounds that the player wins here, and has won in the last arena.</summary>
    public static (int Rank, int[] AtFirst, int[] AtEnd) PlayArena(double hours, int roundsADay, double chance, Random random, int rounds = 5,
        int champion = 0)
    {
        using var player = ComeToArena(random.Next(400, 800), hours, random, rounds, champion);
        var arena = Global.ContestManager.AllStarArena;
        int[] atFirst = [];
        for (var (day, left) = (0, rounds); !Contests.IsEndedAllStarArena(); day++)
        {
            if (day < 2) player.Prepare(arena, moreUser: true);
            Look();
            for (var round = 0; round < roundsADay && left > 0; round++, left--)
            {
                while (random.NextDouble() > chance) player.EndRound(false);
                player.Now = player.Now.AddMinutes(3);
                player.EndRound(true);
            }
            if (day == 0) atFirst = Trophies();
            player.Now = player.Now.AddDays(1);
        }
        Look();
        return (Global.Player!.CalculateAllStarArenaRanking(), atFirst, Trophies());

        void Look() => Assert.True(player.Fetch(arena));
        static int[] Trophies() => [.. Contests.allStarData.competitorList.Select(static rival => rival.currentTrophy).OrderDescending()];
    }

    /// <summary>Returns the place of a player who wins each round at the given try, all on one evening.
    /// `champion`: strength of the strongest rival.</summary>
    public static int PlayArena(int[] tries, int champion, int number)
    {
        using var player = ComeToArena(number, 10, new(number), 5, champion);
        var arena = Global.ContestManager.AllStarArena;
        player.Prepare(arena, moreUser: true);
        foreach (var last in tries)
        {
            for (var i = 1; i < last; i++) player.EndRound(false);
            player.Now = player.Now.AddMinutes(3);
            player.EndRound(true);
            player.Ask(ProtocolID.GetAllStarArenaLevelReward, new Protocol_GetAllStarArenaLevelReward.RequestParam());
        }
        if (!Contests.IsEndedAllStarArena()) player.Now = player.Now.AddDays(2);
        Assert.True(player.Fetch(arena));
        return Global.Player!.CalculateAllStarArenaRanking();
    }

    public void EndRound(bool success) => Ask(ProtocolID.EndInGame, new Protocol_EndInGame.RequestParam
    {
        levelCategoryID = LevelCategory.AllStarArena, releaseLevelGroupID = 1, releaseLevel = 20, fileLevelGroupID = 1, fileLevel = 20,
        applyContents = true, success = success, failType = InGameFailType.NormalFail, remainingGoalCounts = [1],
    });

    /// <summary>Returns the places of a player in ten contests in a row.
    /// The strength of the rivals in each follows from the last one: see `RivalStrength`.</summary>
    public static int[] PlayInARow(ContentsOpenType contest, int winsADay, int seed)
    {
        var (random, strength, without, ranks) = (new Random(seed), 0, 0, new int[10]);
        for (var i = 0; i < ranks.Length; i++)
        {
            (ranks[i], var places) = contest switch
            {
                ContentsOpenType.PonyRace => (PlayRace(winsADay, strength, without, random), 5),
                ContentsOpenType.ForestLeague => (PlayLeague(winsADay, winsADay, random, strength: strength), 10),
                _ => (PlayArena(10, 5, 0.75, random, champion: strength).Rank, 14),
            };
            (strength, without) = (RivalStrength.After(strength, ranks[i], places), ranks[i] == 1 ? 0 : without + 1);
        }
        return ranks;
    }

    /// <summary>Returns the place in a race. `without`: races since the last victory.</summary>
    static int PlayRace(int winsADay, int strength, int without, Random random)
    {
        var friday = new DateTime(2027, 1, 8, 18, 0, 0, DateTimeKind.Utc).AddDays(7 * random.Next(100));
        using var player = new Contestant(friday, winsADay, 20 + random.Next(20), random) { MinutesForLevel = 2.5 };
        (RuleWorld.Record.contests.ponyRaceData.company, RuleWorld.Record.contests.ponyRaceData.racesWithoutVictory) = (strength, without);
        Global.UpdatePlayer(RuleWorld.Record);
        player.EnterRace();
        for (var day = 0; !Contests.IsEndedPonyRace(); day++)
        {
            player.Now = friday.AddDays(day);
            Look();
            for (var win = 0; win < winsADay && !Contests.IsEndedPonyRace(); win++)
            {
                player.WinLevels(1);
                Look();
            }
        }
        return Contests.CalculatePonyRaceRanking();

        void Look() => Assert.True(player.Fetch(Global.ContestManager.PonyRace));
    }

    /// <summary>Returns the place in a race of a player who wins `part` of the usual levels a day.
    /// If `part` is infinite, all levels are won at one visit.</summary>
    public static int PlayRace(double usualPace, double part, Random random)
    {
        var start = new DateTime(2027, 1, 8, 8, 0, 0, DateTimeKind.Utc).AddDays(7 * random.Next(100)).AddMinutes(random.Next(600));        // a Friday
        using var player = new Contestant(start, usualPace, (int)(48 / usualPace) + random.Next((int)(300 / usualPace)), random);
        var race = Global.ContestManager.PonyRace;
        player.EnterRace();
        while (!Contests.IsEndedPonyRace())
        {
            // The player comes twice a day. Like the game, the test asks for the rivals' results after each level.
            for (var due = double.IsInfinity(part)
                ? 10 : (int)(usualPace * part / 2 + random.NextDouble()); due > 0 && !Contests.IsEndedPonyRace(); due--)
            {
                player.WinLevels(1);
                Assert.True(player.Fetch(race));
            }
            Assert.True(player.Fetch(race));
            player.Now = player.Now.AddHours(9 + 6 * random.NextDouble());
        }
        return Contests.CalculatePonyRaceRanking();
    }

    public bool Prepare(AMatching matching, bool moreUser = false) => Wait(onEnd => matching.Prepare(_patient, moreUser, onEnd));
    public bool Fetch(AMatching matching) => Wait(onEnd => matching.Fetch(_patient, onEnd));

    bool Wait(Action<Action<bool>> start)
    {
        bool? answer = null;
        start(isDone => answer = isDone);
        _world.Until(() => answer is not null);
        return answer!.Value;
    }

    /// <summary>Wins levels one after another, or carnival levels after the last main one.
    /// Hard levels take more tries, which end the winning streak.</summary>
    public void WinLevels(int count)
    {
        for (var i = 0; i < count; i++)
        {
            var difficulty = DataManager.I.GetTryDifficultySequenceData(1, RuleWorld.Record.level)?.displayDifficultyType;
            var chance = difficulty switch { DisplayDifficultyType.Hard => 0.6, DisplayDifficultyType.VeryHard => 0.42, _ => 0.82 };
            while (!NeverLoses && _random.NextDouble() > chance) End(false);
            Now = Now.AddMinutes(MinutesForLevel);
            End(true);
        }
    }

    public void LoseLevel() => End(false);

    void End(bool success)
    {
        var (category, level) = Global.Player!.IsOverAllLevel() ? (LevelCategory.GrandCarnival, 20) : (LevelCategory.Main, RuleWorld.Record.level);
        Ask(ProtocolID.EndInGame, new Protocol_EndInGame.RequestParam
        {
            levelCategoryID = category, releaseLevelGroupID = 1, releaseLevel = level, fileLevelGroupID = 1, fileLevel = level, applyContents = true,
            useWinningStreak = true, success = success, failType = InGameFailType.NormalFail, remainingGoalCounts = [1],
        });
    }

    public void Ask(ProtocolID id, ARequestParam request)
    {
        ProtocolErrorCode? error = null;
        ProtocolManager.I.Ask<AResponseParam>(id, request, response => error = response.errorCode, code => error = code);
        Until(static () => !ProtocolManager.I.IsRunning);
        Assert.Equal(ProtocolErrorCode.Success, error);
    }
}
