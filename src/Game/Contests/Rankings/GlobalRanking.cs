namespace Fernwick;

/// The best players of the world, or of the player's country; countries without a list of their own share the region's. The cloud makes new
/// lists now and then; the last one is kept for when it is away.
public sealed class GlobalRanking(bool isWorld)
{
    readonly CloudQuestion _download = new();
    List<PlayerDocument>? _users;
    long _version, _highestLevel;

    static ConstData Constants => ConstDataManager.I.Data;

    /// Null where the player's country has no list of its own.
    static CountrySettingData? Country =>
        DataManager.I.GetCountrySettingData(Global.Notes?.countryCode ?? "") is { useCountryRanking: true } country ? country : null;
    public static string RegionName => Country?.localLanguageCountryName ?? StringDataManager.I.GetString("common.region");

    string ListID =>
        isWorld ? CloudNames.TOP_ONE_HUNDRED_WORLD_USER_DOCUMENT_ID
        : Country is null ? CloudNames.TOP_ONE_HUNDRED_REGION_USER_DOCUMENT_ID
        : string.Format(CloudNames.TOP_ONE_HUNDRED_COUNTRY_RANKING_FORMAT_DOCUMENT_ID, Country.country.ToLowerInvariant());

    /// So many places are known; all others stand behind them.
    public int MostPlaces => isWorld ? Constants.worldRankingParticipationMax : Constants.countryRankingParticipationMax;

    /// Beside what the player does, and not while an answer is awaited already.
    public void Renew(FetchData how)
    {
        var isFresh = _users is { Count: > 0 } && Global.Notes is { } notes && AMatching.IsFresh(LastSyncTick(notes), how.LifeTimeInSeconds);
        if (!isFresh && !_download.IsRunning) Fetch(how, static _ => { });
    }

    /// Answers whether the list is up to date. It is read only when there is a new one.
    public Wait Fetch(FetchData how, Action<bool> onEnd)
    {
        var (field, listID, known) = (isWorld
            ? CloudNames.WORLD_RANKING_GLOBAL_UID_FIELD_ID : CloudNames.COUNTRY_RANKING_GLOBAL_UID_FIELD_ID, ListID, _version);
        return _download.Ask(how, async (cloud, stop) =>
        {
            var documents = await cloud.Read(CloudNames.GLOBAL_RANKING_COLLECTION_ID, [CloudNames.GLOBAL_DOCUMENT_ID], stop);
            if (documents.Count > 0 && Number(documents[0], field) != known)
                documents.AddRange(await cloud.Read(CloudNames.GLOBAL_RANKING_COLLECTION_ID, [listID], stop));
            return documents;
        }, documents =>
        {
            if (documents is [var versions, var list]) TakeOver(versions, list, field);
            var isKnown = documents is { Count: > 0 };
            if (isKnown) Global.ChangeNotes(notes => LastSyncTick(notes) = GameTimeManager.UtcNow.Ticks);
            onEnd(isKnown);
        });
    }

    static long Number(Fields document, string key) => document.GetValueOrDefault(key) as long? ?? 0;

    void TakeOver(Fields versions, Fields list, string field)
    {
        (_version, _highestLevel) = (Number(versions, field), Number(versions, CloudNames.MAX_LEVEL_GLOBAL_FIELD_ID));
        var users = list.GetValueOrDefault(CloudNames.USERS_ID) as IEnumerable<object?> ?? [];
        _users = [.. PlayerDocument.ReadAll(users.OfType<Fields>()).Where(IsPossible)];
        CustomLocalSaveManager.I.ThreadSetObject(Path, new GlobalRankingData { globalRankingUserDataList = _users });
        if (!isWorld) NoteCountry();
    }

    /// Whoever looks into the data folder finds there which countries have a file.
    static void NoteCountry()
    {
        const string Path = CustomLocalSaveManager.Path.USERCOUNTRYCODELISTDATA_PATH;
        var known = CustomLocalSaveManager.I.GetObject<LocalCountryData>(Path) ?? new();
        if (known.saveCountryDataList.Contains(CountryCode)) return;
        known.saveCountryDataList.Add(CountryCode);
        CustomLocalSaveManager.I.ThreadSetObject(Path, known);
    }

    static string CountryCode => Country?.country.ToUpperInvariant() ?? "REGION";

    string Path => isWorld ? CustomLocalSaveManager.Path.WORLDRANKINGDATA_PATH
        : CustomLocalSaveManager.Path.GetString_CountryRankingData(CountryCode);

    ref long LastSyncTick(PlayerNotes notes) => ref isWorld ? ref notes.worldRankingLastServerSyncTicks : ref notes.countryRankingLastServerSyncTicks;

    /// A list counts as long as the arena whose trophies it tells.
    bool IsOfNow => Global.Notes is { } notes
        && ArenaRules.GetAllStarArenaContentsCycleTime(GameTimeManager.At(LastSyncTick(notes)), out _, out var end) && GameTimeManager.UtcNow < end;

    /// Nobody has more than can be won.
    bool IsPossible(PlayerDocument user) => ArenaRules.GetAllStarArenaTrophyCount(1) is var most
        && (most < 0 || user.currentTrophy <= most * Math.Min(Constants.allStarArenaRoundMax, user.currentAllStarPlayCount))
        && (_highestLevel == 0 || user.currentLevel <= _highestLevel + 1);

    /// With the player as they are now; who is not among the best comes last. Nobody, when no list is known.
    public List<RankingRow> GetStandings(PlayerView player)
    {
        if (!IsOfNow) return [];
        _users ??= CustomLocalSaveManager.I.GetObject<GlobalRankingData>(Path)?.globalRankingUserDataList;
        if (_users is null) return [];
        var contests = player.Contests;
        var me = new PlayerDocument
        {
            userUID = player.UserUID,
            nickName = contests.HasNickName() ? contests.nickName : StringDataManager.I.GetString("contest.you"),
            currentLevel = player.Level, currentTrophy = contests.allStarData.currentTrophy,
            recentLevelClearTime = contests.recentLevelClearTime, lastUpdateTicks = contests.forestLeagueData.lastUpdateTicks,
            allStarArenaEnteredTicks = contests.allStarData.arenaEnteredTicks,
        };
        List<PlayerDocument> all = [.. _users.Where(user => user.GetID() != me.userUID), me];
        all.Sort(CompareGlobalRanking);
        var arenaLevel = DataManager.I.GetContentsOpenLevel(ContentsOpenType.AllStarArena);
        var names = Names.OfAll([.. all.Select(static user => (user.GetID(), user.nickName))]);
        List<RankingRow> rows = [.. all.Select((user, i) => new RankingRow(user.GetID(), names[i], user.currentLevel, user == me)
        {
            Rank = i + 1, MostPlaces = MostPlaces, Face = user.face, Extra = user.currentLevel < arenaLevel ? 0 : GetItemAllStarArenaTrophy(user),
            ShowsExtra = player.IsOverAllLevel() && user.currentLevel >= player.Level,
        }).Where(row => row.IsMe || row.Rank <= MostPlaces)];
        // The first three stand side by side.
        var portraits = Portraits.OfAll([.. rows.Take(3).Select(static row => (row.ID, row.NickName, row.Face))]);
        for (var i = 0; i < portraits.Length; i++) rows[i] = rows[i] with { Portrait = portraits[i] };
        return rows;
    }

    /// What leads to the next place. Who has won all levels gets on by the trophies of the arena alone.
    public static string DescribeNext(PlayerView player, List<RankingRow> standings)
    {
        var texts = StringDataManager.I;
        if (RankingRow.GetNextPlace(standings) is not var (levels, rank)) return texts.GetString("contest.leads");
        if (!player.IsOverAllLevel()) return texts.GetString("contest.next_place", levels, rank);
        return RankingRow.GetNextPlaceByExtra(standings, ArenaRules.MostTrophies) is var (trophies, place)
            ? texts.GetString("contest.next_trophy", trophies, place) : texts.GetString("contest.all_won");
    }

    /// By level, then by trophies, then who got there first.
    internal static int CompareGlobalRanking(Competitor left, Competitor right)
    {
        var levels = (right.currentLevel - right.startLevel).CompareTo(left.currentLevel - left.startLevel);
        if (levels != 0) return levels;
        var trophies = GetItemAllStarArenaTrophy(right).CompareTo(GetItemAllStarArenaTrophy(left));
        if (trophies != 0) return trophies;
        var times = left.recentLevelClearTime.CompareTo(right.recentLevelClearTime);
        return times != 0 ? times : left.lastUpdateTicks.CompareTo(right.lastUpdateTicks);
    }

    /// Trophies count as long as their arena.
    static int GetItemAllStarArenaTrophy(Competitor user) =>
        ArenaRules.GetAllStarArenaContentsCycleTime(GameTimeManager.At(user.allStarArenaEnteredTicks), out _, out var end)
            && GameTimeManager.UtcNow < end ? user.currentTrophy : 0;
}

/// The file of a ranking.
public sealed class GlobalRankingData
{
    public List<PlayerDocument> globalRankingUserDataList = [];
}

/// The countries whose rankings are kept.
public sealed class LocalCountryData
{
    public List<string> saveCountryDataList = [];
}
