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
    public static List<PonyRacer> GetPonyRacers(PlayerView player)
    {
        var contests = player.Contests;
        var (me, told) = (contests.CreateMyData(), FindTimeToTell(player));
        List<Competitor> all = [me, .. (contests.ponyRaceData.GetCompetitorList() ?? []).Select(racer => AsSeenAt(told, racer))];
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
    const int FarAhead = 3, AboutToWin = 3;

    /// Whom the player runs against: the first one, where that one gets away; else the next one ahead, and for the first the one behind. Null without
    /// a race.
    public static (PonyRacer Racer, string Text)? DescribeNext(PlayerView player)
    {
        if (GetPonyRaceStage(player) != PonyRaceStage.Running) return null;
        var (racers, goal) = (GetPonyRacers(player), ConstDataManager.I.Data.ponyRaceObjectiveCount);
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
