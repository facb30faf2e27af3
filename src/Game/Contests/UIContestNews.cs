namespace Fernwick;

/// <summary>Shows news of the contests after a won level. In a league: rivals who were passed or have passed the player, the next place and a close
/// follower, or that the league is over, and sometimes a line about the race. Without a league: who was passed in the ranking, or else news of the
/// race. After an arena round: only news of the arena.</summary>
public sealed class UIContestNews : Component
{
    /// <summary>Most stars by which a follower may be behind the player and still be mentioned.</summary>
    const int Close = 2;

    Image _portrait = null!, _prize = null!;

    /// <summary>Icon of the contest that the text is about. Needed because the same animals take part in all contests.</summary>
    Image _contest = null!;
    Text _txtNews = null!;

    /// <summary>Hides the news if there are none.</summary>
    public void SetInfo(PlayerView? before, PlayerView? after, bool isRound)
    {
        (_prize.Node.Active, _contest.Picture) = (false, Picture.Get("icons/league"));
        Node.Active = before is not null && after is not null && (isRound ? TellArena(after) : Tell(before, after));
    }

    /// <summary>Shows news of the arena. Returns false if there is nothing to tell: the arena isn't running, or the player has finished the last
    /// round and a rival is still ahead.</summary>
    bool TellArena(PlayerView player)
    {
        if (AllStarArenaStandings.GetAllStarArenaStage(player) != AllStarArenaStage.Running) return false;
        var standings = AllStarArenaStandings.GetAllStarArenaStandings(player);
        var (me, next) = (standings[PlaceIn(standings)], RankingRow.GetNextPlace(standings));
        if (next is not null && player.AllStarArenaPlayData!.IsFinished()) return false;
        var ahead = next is var (_, place) ? standings[place - 1] : me;
        (_portrait.Picture, _contest.Picture) = (ahead.Portrait, Picture.Get("icons/arena"));
        (_prize.Picture, _prize.Node.Active) = (ahead.Prize, ahead.Prize is not null && ahead.Prize != me.Prize);
        _txtNews.Value = AllStarArenaStandings.DescribeFinal(player)
            ?? (next is var (missing, rank) ? StringDataManager.I.GetString("contest.next_trophy", missing, rank)
            : !player.AllStarArenaPlayData!.IsFinished() ? StringDataManager.I.GetString("contest.leads")
            : me.Score >= AllStarArenaRules.MostTrophies ? StringDataManager.I.GetString("all_star_arena.result.safe")
            : StringDataManager.I.GetString("all_star_arena.leads", AllStarArenaProgress.DescribeTimeLeft(player)));
        return true;
    }

    bool Tell(PlayerView before, PlayerView after)
    {
        if (HasEnded(before, after))
            (_portrait.Picture, _txtNews.Value) = (Portraits.Of(after.UserUID), StringDataManager.I.GetString("league.over"));
        else if (IsRunning(before) && IsRunning(after)) TellLeague(before, after);
        else return TellRanking(before, after) || HasRun(before, after) && TellRace(before, after);
        return true;
    }

    void TellLeague(PlayerView before, PlayerView after)
    {
        var (old, now) = (ForestLeagueStandings.GetForestLeagueStandings(before), ForestLeagueStandings.GetForestLeagueStandings(after));
        var rivals = FindRivals(old, now).ToList();
        var rival = rivals.FirstOrDefault();
        var race = rival is null && HasRun(before, after) ? PonyRaceStandings.DescribeNews(before, after)?.Text : null;
        var follower = Global.Notes is { forestLeagueToldFollower: true } ? null : FindFollower(now, rival, hasRoom: rival is null && race is null);
        Global.ChangeNotes(notes => (notes.forestLeagueOrder, notes.forestLeagueToldFollower) =
            ([.. now.Take(PlaceIn(now) + 1).Select(static row => row.ID)], follower is not null));
        var (who, text) = Describe(now, follower);
        _portrait.Picture = (rival ?? who).Portrait;
        var prize = ForestLeagueStandings.GetPlaceAbove(now) is var (_, next) ? now[next - 1].Prize : null;
        (_prize.Picture, _prize.Node.Active) = (prize, prize is not null && prize != now[PlaceIn(now)].Prize);
        _txtNews.Value = rival is null ? text : (PlaceIn(now) < PlaceIn(old) ? StringDataManager.I.GetString("league.passed", rival.NickName)
            : rivals.Count > 1 ? StringDataManager.I.GetString("league.passed_by_many", rivals.Count)
            : StringDataManager.I.GetString("league.passed_by", rival.NickName)) + "\n" + text;
        // With news of two contests, each line begins with the contest's name.
        if (race is not null) _txtNews.Value = $"{StringDataManager.I.GetString("league.news", text)}\n{race}";
    }

    /// <summary>Returns false if nobody was passed, or if the player has never looked at the ranking.</summary>
    bool TellRanking(PlayerView before, PlayerView after)
    {
        if (Global.Notes is not { worldRankingLastShownRanking: > 0 }) return false;
        var ranking = Global.ContestManager.WorldRanking;
        var (old, now) = (ranking.GetStandings(before), ranking.GetStandings(after));
        if (now.Count == 0 || PlaceIn(now) >= PlaceIn(old) || FindRivals(old, now).FirstOrDefault() is not { } passed) return false;
        (_portrait.Picture, _contest.Picture) = (passed.Portrait, Picture.Get("icons/ranking"));
        _txtNews.Value = StringDataManager.I.GetString("contest.passed", passed.NickName) + "\n" + GlobalRanking.DescribeNext(after, now);
        return true;
    }

    bool TellRace(PlayerView before, PlayerView after)
    {
        if (PonyRaceStandings.DescribeNews(before, after) is not var (racer, text)) return false;
        (_portrait.Picture, _contest.Picture, _txtNews.Value) = (racer.Portrait, Picture.Get("icons/pony_race"), text);
        return true;
    }

    /// <summary>True if the league ran when the level began, and now has a result.</summary>
    static bool HasEnded(PlayerView before, PlayerView after) => before.Contests.forestLeagueData.lastLeaguePlayState
        && ForestLeagueStandings.GetForestLeagueStage(after) == ForestLeagueStage.Over;

    /// <summary>True if the level counts for the race. Levels of the carnival don't.</summary>
    static bool HasRun(PlayerView before, PlayerView after) =>
        after.Contests.GetPonyRaceTotalClearCount() != before.Contests.GetPonyRaceTotalClearCount();

    static bool IsRunning(PlayerView player) => ForestLeagueStandings.GetForestLeagueStage(player) == ForestLeagueStage.Running;
    static int PlaceIn(List<RankingRow> standings) => standings.FindIndex(static row => row.IsMe);

    /// <summary>Returns the rivals whom the player has passed, the best first, or those who have passed the player, the nearest first.</summary>
    internal static IEnumerable<RankingRow> FindRivals(List<RankingRow> old, List<RankingRow> now)
    {
        var (place, oldPlace) = (PlaceIn(now), PlaceIn(old));
        return place < oldPlace ? now.Skip(place + 1).Where(row => WasAt(row) is >= 0 and var was && was < oldPlace)
            : place > oldPlace ? now.Take(place).Reverse().Where(row => WasAt(row) > oldPlace) : [];

        // Returns -1 for rivals who have joined meanwhile.
        int WasAt(RankingRow row) => old.FindIndex(other => other.ID == row.ID);
    }

    /// <summary>Returns the rival who is close behind the player, or null. If the player doesn't lead, the follower must be nearer than the next
    /// rival ahead, and the text must have room for both.</summary>
    internal static RankingRow? FindFollower(List<RankingRow> standings, RankingRow? told, bool hasRoom)
    {
        var place = PlaceIn(standings);
        if (standings.ElementAtOrDefault(place + 1) is not { } follower || follower == told) return null;
        var lead = standings[place].Score - follower.Score;
        return lead is > 0 and <= Close && (ForestLeagueStandings.GetPlaceAbove(standings) is not var (missing, _) || hasRoom && lead < missing)
            ? follower : null;
    }

    /// <summary>Returns the text about the next place and the follower, and the rival whose portrait belongs to it.</summary>
    static (RankingRow, string) Describe(List<RankingRow> standings, RankingRow? follower)
    {
        var place = PlaceIn(standings);
        var followed = follower is null ? null
            : StringDataManager.I.GetString("league.followed", follower.NickName, standings[place].Score - follower.Score);
        if (ForestLeagueStandings.GetPlaceAbove(standings) is not var (missing, rank))
            return followed is null ? (standings[place], RankingRow.DescribeLead(standings)) : (follower!, followed);
        var ahead = standings[place - 1];
        // A rival with as many stars is ahead if they had them first. This case has a text of its own, which says that one more star is enough to
        // pass.
        var next = ahead.Score == standings[place].Score ? StringDataManager.I.GetString("league.next_has_as_many", ahead.NickName)
            : StringDataManager.I.GetString("league.next", missing, rank);
        return (ahead, followed is null ? next : $"{next}\n{followed}");
    }
}
