namespace Fernwick;

/// <summary>A ranking of the best players, of the world or of the player's country. Countries without a ranking of their own share the region's. The
/// cloud changes the list now and then. The last one is saved, for times without a connection.</summary>
public sealed class GlobalRanking(bool isWorld)
{
    readonly CloudQuestion _download = new();
    List<PlayerDocument>? _users;
    long _version, _highestLevel;

    static ConstData Constants => ConstDataManager.I.Data;

    /// <summary>Null if the player's country has no ranking of its own.</summary>
    static CountrySettingData? Country =>
        DataManager.I.GetCountrySettingData(Global.Notes?.countryCode ?? "") is { useCountryRanking: true } country ? country : null;
    public static string RegionName => Country?.localLanguageCountryName ?? StringDataManager.I.GetString("common.region");

    string ListID =>
        isWorld ? CloudNames.TopOneHundredWorldUserDocumentID
        : Country is null ? CloudNames.TopOneHundredRegionUserDocumentID
        : string.Format(CloudNames.TopOneHundredCountryRankingFormatDocumentID, Country.country.ToLowerInvariant());

    /// <summary>Number of places whose players are known. All other players are behind them.</summary>
    public int MostPlaces => isWorld ? Constants.worldRankingParticipationMax : Constants.countryRankingParticipationMax;

    /// <summary>Downloads the list in the background, unless it is new enough or on its way.</summary>
    public void Renew(FetchData how)
    {
        var isFresh = _users is { Count: > 0 } && Global.Notes is { } notes && AMatching.IsFresh(LastSyncTick(notes), how.LifeTimeInSeconds);
        if (!isFresh && !_download.IsRunning) Fetch(how, static _ => { });
    }

    /// <summary>Downloads the list if the cloud has a newer one. `onEnd` gets true if the list is now up to date. It is not called if another
    /// download has replaced this one.</summary>
    public Wait Fetch(FetchData how, Action<bool> onEnd)
    {
        var (field, listID, known) = (isWorld
            ? CloudNames.WorldRankingGlobalUIDFieldID : CloudNames.CountryRankingGlobalUIDFieldID, ListID, _version);
        return _download.Ask(how, async (cloud, stop) =>
        {
            var documents = await cloud.Read(CloudNames.GlobalRankingCollectionID, [CloudNames.GlobalDocumentID], stop);
            if (documents.Count > 0 && documents[0].NumberOf(field) != known)
                documents.AddRange(await cloud.Read(CloudNames.GlobalRankingCollectionID, [listID], stop));
            return documents;
        }, documents =>
        {
            if (documents is null && _download.IsRunning) return;
            if (documents is [var versions, var list]) TakeOver(versions, list, field);
            var isKnown = documents is { Count: > 0 };
            if (isKnown) Global.ChangeNotes(notes => LastSyncTick(notes) = GameTimeManager.UtcNow.Ticks);
            onEnd(isKnown);
        });
    }

    void TakeOver(Fields versions, Fields list, string field)
    {
        (_version, _highestLevel) = (versions.NumberOf(field), versions.NumberOf(CloudNames.MaxLevelGlobalFieldID));
        var users = list.GetValueOrDefault(CloudNames.UsersID) as IEnumerable<object?> ?? [];
        _users = [.. PlayerDocument.ReadAll(users.OfType<Fields>().Take(MostPlaces)).Where(IsPossible)];
        CustomLocalSaveManager.I.ThreadSetObject(Path, new GlobalRankingData { globalRankingUserDataList = _users });
        if (!isWorld) NoteCountry();
    }

    /// <summary>Adds the country to a file that lists all saved rankings, for people who look into the data folder.</summary>
    static void NoteCountry()
    {
        const string Path = CustomLocalSaveManager.Path.UserCountryCodeListDataPath;
        var known = CustomLocalSaveManager.I.GetObject<LocalCountryData>(Path) ?? new();
        if (known.saveCountryDataList.Contains(CountryCode)) return;
        known.saveCountryDataList.Add(CountryCode);
        CustomLocalSaveManager.I.ThreadSetObject(Path, known);
    }

    static string CountryCode => Country?.country.ToUpperInvariant() ?? "REGION";

    string Path => isWorld ? CustomLocalSaveManager.Path.WorldRankingDataPath
        : CustomLocalSaveManager.Path.GetString_CountryRankingData(CountryCode);

    ref long LastSyncTick(PlayerNotes notes) => ref isWorld ? ref notes.worldRankingLastServerSyncTicks : ref notes.countryRankingLastServerSyncTicks;

    /// <summary>False for players with more trophies or levels than anybody can win.</summary>
    bool IsPossible(PlayerDocument user) => AllStarArenaRules.GetAllStarArenaTrophyCount(1) is var most
        && (most < 0 || user.currentTrophy <= most * Math.Min(Constants.allStarArenaRoundMax, user.currentAllStarPlayCount))
        && (_highestLevel == 0 || user.currentLevel <= _highestLevel + 1);

    /// <summary>Returns the list with the player's present results. A player who isn't among the best comes last.
    /// Empty if no list is known.</summary>
    public List<RankingRow> GetStandings(PlayerView player)
    {
        _users ??= CustomLocalSaveManager.I.GetObject<GlobalRankingData>(Path)?.globalRankingUserDataList;
        if (_users is null) return [];
        var contests = player.Contests;
        // Prefer the time of the last win that the list has. It can differ from the one saved here: in a player's first document, the server replaces
        // the time by its own.
        var known = _users.Find(user => user.GetID() == player.UserUID && user.currentLevel == player.Level);
        var me = new PlayerDocument
        {
            userUID = player.UserUID,
            nickName = contests.HasNickName() ? contests.nickName : StringDataManager.I.GetString("contest.you"),
            currentLevel = player.Level, currentTrophy = contests.allStarData.currentTrophy,
            recentLevelClearTime = known?.recentLevelClearTime ?? contests.recentLevelClearTime,
            lastUpdateTicks = contests.forestLeagueData.lastUpdateTicks,
            allStarArenaEnteredTicks = contests.allStarData.arenaEnteredTicks,
        };
        // Without an account, a real player with the player's name is the same person, with a game on another computer.
        List<PlayerDocument> all = [.. _users.Where(user => user.GetID() != me.userUID
            && (user.IsInvented() || CloudLink.I is { IsSignedIn: true } || !string.Equals(user.nickName, contests.nickName, StringComparison.OrdinalIgnoreCase))), me];
        all.Sort(CompareGlobalRanking);
        var arenaLevel = DataManager.I.GetContentsOpenLevel(ContentsOpenType.AllStarArena);
        var names = Names.OfAll([.. all.Select(static user => (user.GetID(), user.nickName))]);
        List<RankingRow> rows = [.. all.Select((user, i) => new RankingRow(user.GetID(), names[i], user.currentLevel, user == me)
        {
            Rank = i + 1, MostPlaces = MostPlaces, Face = user.face, Extra = user.currentLevel < arenaLevel ? 0 : GetItemAllStarArenaTrophy(user),
            ShowsExtra = player.IsOverAllLevel() && user.currentLevel >= player.Level,
            ShownScore = LevelFiles.IsOverAllLevel(player.Record.levelGroupID, user.currentLevel, player.UseReleaseLevel)
                ? user.currentLevel - 1 : user.currentLevel,
        }).Where(row => row.IsMe || row.Rank <= MostPlaces)];
        // Only the first three are side by side, so only their portraits must differ.
        var portraits = Portraits.OfAll([.. rows.Take(3).Select(static row => (row.ID, row.NickName, row.Face))]);
        for (var i = 0; i < portraits.Length; i++) rows[i] = rows[i] with { Portrait = portraits[i] };
        return rows;
    }

    /// <summary>Returns what the player needs for the next place. Players who have won all levels climb by trophies of the arena only.</summary>
    public static string DescribeNext(PlayerView player, List<RankingRow> standings)
    {
        var texts = StringDataManager.I;
        if (RankingRow.GetNextPlace(standings) is not var (levels, rank)) return texts.GetString("contest.leads");
        if (!player.IsOverAllLevel()) return texts.GetString("contest.next_place", levels, rank);
        return RankingRow.GetNextPlaceByExtra(standings, AllStarArenaRules.MostTrophies) is var (trophies, place)
            ? texts.GetString("contest.next_trophy", trophies, place) : texts.GetString("contest.all_won");
    }

    /// <summary>Orders by level, then by trophies, then by the time at which the level was reached.</summary>
    internal static int CompareGlobalRanking(Competitor left, Competitor right)
    {
        var levels = (right.currentLevel - right.startLevel).CompareTo(left.currentLevel - left.startLevel);
        if (levels != 0) return levels;
        var trophies = GetItemAllStarArenaTrophy(right).CompareTo(GetItemAllStarArenaTrophy(left));
        if (trophies != 0) return trophies;
        var times = left.recentLevelClearTime.CompareTo(right.recentLevelClearTime);
        return times != 0 ? times : left.lastUpdateTicks.CompareTo(right.lastUpdateTicks);
    }

    /// <summary>Returns the trophies, or 0 once their arena is over.</summary>
    static int GetItemAllStarArenaTrophy(Competitor user) =>
        AllStarArenaRules.GetAllStarArenaContentsCycleTime(GameTimeManager.At(user.allStarArenaEnteredTicks), out _, out var end)
            && GameTimeManager.UtcNow < end ? user.currentTrophy : 0;
}

/// <summary>The file of a ranking.</summary>
public sealed class GlobalRankingData
{
    public List<PlayerDocument> globalRankingUserDataList = [];
}

/// <summary>The countries whose rankings are saved.</summary>
public sealed class LocalCountryData
{
    public List<string> saveCountryDataList = [];
}
