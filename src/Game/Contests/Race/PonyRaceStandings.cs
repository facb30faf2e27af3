namespace Fernwick;

/// What the race is for the player now.
public enum PonyRaceStage { Closed, Open, Running, Over }

/// What the race is for the player now, and who runs where.
public static class PonyRaceStandings
{
    public static PonyRaceStage GetPonyRaceStage(PlayerView player)
    {
        var contests = player.Contests;
        if (!player.IsOpenContents(ContentsOpenType.PonyRace) || player.IsAbusingState()) return PonyRaceStage.Closed;
        if (!contests.IsReadyToStartPonyRace() && contests.HasPonyRaceCompetitors())
            return contests.IsEndedPonyRace() ? PonyRaceStage.Over : PonyRaceStage.Running;
        return HasWay(player) && contests.IsNewPonyRaceOpen() ? PonyRaceStage.Open : PonyRaceStage.Closed;
    }

    /// Whether all levels that a race takes still lie ahead: with the few rounds of the arena alone it would last for weeks.
    public static bool HasWay(PlayerView player) => !LevelFiles.IsOverAllLevel(player.LevelGroupID,
        player.Level + ConstDataManager.I.Data.ponyRaceObjectiveCount - 1, player.UseReleaseLevel);

    /// After a longer break nobody remembers what the result of a level has told.
    const double MinutesToRemember = 30;

    /// All who race, in order. After a win the others stand where they stood then, as its result tells it, until the track has shown that. The player
    /// stands behind the others until the first win.
    public static List<PonyRacer> GetPonyRacers(PlayerView player) => GetPonyRacersAt(player, FindTimeToTell(player));

    static List<PonyRacer> GetPonyRacersAt(PlayerView player, long ticks)
    {
        var contests = player.Contests;
        var me = contests.CreateMyData();
        List<Competitor> all = [me, .. (contests.ponyRaceData.GetCompetitorList() ?? []).Select(racer => AsSeenAt(ticks, racer))];
        var ids = all.ConvertAll(racer => racer == me ? player.UserUID : racer.GetID());
        var names = Names.OfAll([.. all.Select((racer, lane) => (ids[lane], racer.nickName))]);
        var portraits = Portraits.OfAll([.. all.Select((racer, lane) => (ids[lane], names[lane], racer.face))]);
        var order = Comparer<Competitor>.Create(ContestManager.SortPonyRace);
        var isLast = !contests.IsPonyRaceClearFirstLevel();
        var ranked = all.Index().OrderBy(racer => racer.Item == me && isLast).ThenBy(static racer => racer.Item, order);
        return [.. ranked.Select((racer, i) =>
            new PonyRacer(racer.Index, i + 1, ids[racer.Index], names[racer.Index], Math.Max(0, racer.Item.GetPonyRacePlayLevel()))
            {
                Portrait = portraits[racer.Index],
            })];
    }

    static long FindTimeToTell(PlayerView player)
    {
        var (now, win) = (GameTimeManager.UtcNow, player.Contests.ponyRaceData.lastUpdateTicks);
        var seen = Global.Notes?.ponyRaceRecordList.Find(racer => racer.deviceID == player.UserUID)?.lastLevel ?? 0;
        return player.Contests.GetPonyRaceTotalClearCount() > seen && win > now.AddMinutes(-MinutesToRemember).Ticks ? win : now.Ticks;
    }

    /// What came later stays hidden.
    static Competitor AsSeenAt(long ticks, Competitor racer)
    {
        if (racer.GetGainToCome(ticks) == 0) return racer;
        var then = CloudForm.Copy(racer);
        then.gainComesTicks = long.MaxValue;
        return then;
    }

    /// So far ahead, or so near to the finish, it is the first one whom the player has to catch.
    const int FarAhead = 3, AboutToWin = 2;

    /// Who comes nearer is heard of from here on.
    const int Near = 2;

    /// Whom the player runs against: the first one, where that one gets away; else the next one ahead, and for the first the one behind. Null without
    /// a race.
    public static (PonyRacer Racer, string Text)? DescribeNext(PlayerView player)
    {
        if (GetPonyRaceStage(player) != PonyRaceStage.Running) return null;
        var (racers, goal) = (GetPonyRacers(player), ConstDataManager.I.Data.ponyRaceObjectiveCount);
        racers.RemoveAll(static racer => racer.HasArrived);
        var (first, place) = (racers[0], racers.FindIndex(static racer => racer.IsMe));
        var lead = first.Steps - racers[place].Steps;
        if (lead >= FarAhead || lead > 0 && first.Steps >= goal - AboutToWin)
            return (first, StringDataManager.I.GetString("pony_race.leader", first.NickName, first.Steps, goal));
        var next = racers[place == 0 ? 1 : lead == 0 ? 0 : place - 1];
        var steps = next.Steps - racers[place].Steps;
        return (next, steps switch
        {
            > 0 => StringDataManager.I.GetString("pony_race.ahead", next.NickName, steps),
            < 0 => StringDataManager.I.GetString("pony_race.lead", -steps),
            _ => StringDataManager.I.GetString("pony_race.beside", next.NickName),
        });
    }

    /// What a won level has changed: who has passed or was passed, who pulls away and who comes near, the greatest first. Else whom the player runs
    /// against; and after the last level who was at the finish before. Null without a race, and for its winner.
    public static (PonyRacer Racer, string Text)? DescribeNews(PlayerView before, PlayerView after)
    {
        var stage = GetPonyRaceStage(after);
        if (stage is not (PonyRaceStage.Running or PonyRaceStage.Over)) return null;
        var (now, then) = (GetPonyRacers(after), GetPonyRacersAt(before, before.Contests.ponyRaceData.lastUpdateTicks));
        if (stage == PonyRaceStage.Over) return now[0].IsMe ? null : Tell(now[0], "beaten");
        if (now.Find(racer => racer.HasArrived && then.Exists(other => other.ID == racer.ID && !other.HasArrived)) is { } winner)
            return Tell(winner, "beaten");
        if (!before.Contests.IsPonyRaceClearFirstLevel()) return DescribeNext(after);

        var news = now.Where(static racer => !racer.IsMe && !racer.HasArrived)
            .Select(racer => (Racer: racer, Change: FindChange(LeadOf(racer, then), LeadOf(racer, now)))).MaxBy(static item => item.Change.Weight);
        return news.Change.Weight > 0 ? Tell(news.Racer, news.Change.Text) : DescribeNext(after);

        static (PonyRacer, string) Tell(PonyRacer racer, string text) =>
            (racer, StringDataManager.I.GetString($"pony_race.{text}", racer.NickName));
    }

    /// What can be seen of that: the player's pony and the other one, and how many levels that one was ahead and is now. Null without a race, and
    /// where the level has brought nobody on.
    public static (PonyRacer Me, PonyRacer Other, int Then, int Now)? FindRun(PlayerView before, PlayerView after)
    {
        if (GetPonyRaceStage(before) != PonyRaceStage.Running || GetPonyRaceStage(after) is not (PonyRaceStage.Running or PonyRaceStage.Over)
            || after.Contests.GetPonyRaceTotalClearCount() == before.Contests.GetPonyRaceTotalClearCount()) return null;
        var (now, then) = (GetPonyRacers(after), GetPonyRacersAt(before, before.Contests.ponyRaceData.lastUpdateTicks));
        var other = DescribeNews(before, after)?.Racer ?? now.Find(static racer => !racer.IsMe)!;
        return (now.Find(static racer => racer.IsMe)!, other, LeadOf(other, then), LeadOf(other, now));
    }

    static int LeadOf(PonyRacer racer, List<PonyRacer> racers) =>
        (racers.Find(other => other.ID == racer.ID)?.Steps ?? 0) - racers.Find(static other => other.IsMe)!.Steps;

    /// From one lead over the player to another.
    static (int Weight, string Text) FindChange(int then, int now) => (then, now) switch
    {
        (<= 0, > 0) => (5, "passed_by"),
        (>= 0, < 0) => (4, "passed"),
        (not 0, 0) => (3, "beside"),
        (_, > 0) when now > then => (3, "away"),
        (_, >= -Near and < 0) when now > then => (2, "follows"),
        (_, > 0) when now < then => (1, "chased"),
        (0, 0) => (1, "stays"),
        _ => (0, ""),
    };

    /// Who knows the carnival hears that its levels bring nobody on. Empty for all others.
    public static string DescribeWhatCounts(PlayerView player) =>
        player.IsOpenContents(ContentsOpenType.GrandCarnival) ? "\n" + StringDataManager.I.GetString("pony_race.counts") : "";
}

/// Who races on which lane; the player's own is 0.
public sealed record PonyRacer(int Lane, int Rank, string? ID, string? NickName, int Steps)
{
    public Picture Portrait { get => field ?? Portraits.Of(ID, NickName); init; }

    static readonly string[] coats = ["cloud", "toffee", "coal", "dapple", "chestnut"];

    public bool IsMe => Lane == 0;
    public bool HasArrived => Steps >= ConstDataManager.I.Data.ponyRaceObjectiveCount;
    public Template Pony => Template.Get($"UI/Screens/Contests/Ponies/{coats[Lane % coats.Length]}");
}
