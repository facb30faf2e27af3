namespace Fernwick;

/// <summary>An invented player. All that they do is computed from their number, so nothing is stored, and all games see the same. Don't change what
/// they win in a day, since contests go on during an update: begin a new `Prefix` instead.</summary>
readonly struct Villager
{
    public const string Prefix = "crowd_";
    public const int MinutesOfStay = 60 * 24 * 60;

    const int ArenaRounds = Crowd.ArenaRounds;

    /// <summary>Each player takes part in one of this many arenas.</summary>
    const int ArenasForOne = 4;

    static readonly DateTime _firstArrival = new(2020, 1, 1, 0, 0, 0, DateTimeKind.Utc);

    readonly int _number;

    public Villager(int number)
    {
        _number = number;
        Pace = 0.7 * Math.Pow(50, Luck(Chance.Pace));
    }

    /// <summary>Returns the number of the newest player; one joins every minute.</summary>
    public static int NewestAt(DateTime time) => (int)(time - _firstArrival).TotalMinutes;

    public string ID => $"{Prefix}{_number}";

    /// <summary>Levels that the player usually wins in a day.</summary>
    public double Pace { get; }

    DateTime Joined => _firstArrival.AddMinutes(_number);

    /// <summary>Purposes of the random numbers. A day, a visit or a round is added to some of these values,
    /// so the numbers that follow them must stay free.</summary>
    public enum Chance
    {
        Country = 0, Pace = 1, Visit = 2, Minutes = 4, ArenaRounds = 5, ArenaSkill = 6, Name = 7, HasNumber = 8, Number = 9, Day = 10,
        ArenaRound = 1000,
    }

    /// <summary>Returns a random number from 0 to 1, always the same for the same arguments.</summary>
    public double Luck(Chance chance, int which = 0)
    {
        var bits = ((ulong)(uint)_number << 32 | (uint)chance + (uint)which) + 0x9E3779B97F4A7C15;
        bits = (bits ^ bits >> 30) * 0xBF58476D1CE4E5B9;
        bits = (bits ^ bits >> 27) * 0x94D049BB133111EB;
        return ((bits ^ bits >> 31) >> 11) * (1.0 / (1UL << 53));
    }

    // ---- levels

    /// <summary>Returns the levels won before this day of the player's stay.
    /// Calculated from the average pace and one day's luck, which is faster than a sum of all days.</summary>
    int WonBefore(int day) => day <= 0 ? 0 : (int)(Pace * (day + 0.7 * Luck(Chance.Day, day)));

    /// <summary>Returns when a visit begins, in minutes since the time of day at which the player joined.
    /// Most wins of a day come in visit 0, the rest in visit 1.</summary>
    double StartOf(int visit) => 60 * (12 * visit + 9 * Luck(Chance.Visit, visit));

    static int WonInFirstVisit(int today) => today - today / 4;

    double MinutesForWin => 3 + 2 * Luck(Chance.Minutes);

    /// <summary>Minutes between two wins of a visit. Players with few wins take longer for each.</summary>
    double MinutesBetween(int wins) => MinutesForWin * Math.Max(1, WinsWithoutRest / wins);

    const double WinsWithoutRest = 12;

    /// <summary>True for a while after the first visit of a day begins.
    /// The time doesn't depend on the number of wins, so slow players are found as often as fast ones.</summary>
    public bool HasJustCome(DateTime time) => (time - Joined).TotalMinutes % 1440 - StartOf(0) is >= 0 and < 20;

    public int WonAt(DateTime time)
    {
        var age = (time - Joined).TotalMinutes;
        if (age < 0) return 0;
        var day = (int)(age / 1440);
        var before = WonBefore(day);
        var today = WonBefore(day + 1) - before;
        var minute = age - day * 1440;
        return before + WonIn(0, WonInFirstVisit(today), minute) + WonIn(1, today - WonInFirstVisit(today), minute);
    }

    int WonIn(int visit, int wins, double minute)
    {
        var sinceFirst = minute - StartOf(visit) - MinutesForWin;
        return wins == 0 || sinceFirst < 0 ? 0 : Math.Min(1 + (int)(sinceFirst / MinutesBetween(wins)), wins);
    }

    /// <summary>Returns when the player won this level, counted from 1; for 0, when the player joined.</summary>
    public DateTime TimeOf(int win)
    {
        if (win <= 0) return Joined;
        var day = (int)Math.Ceiling(win / Pace);
        while (WonBefore(day) >= win) day--;
        var (before, after) = (WonBefore(day), WonBefore(day + 1));
        var inFirstVisit = WonInFirstVisit(after - before);
        var (visit, place, wins) = win - before <= inFirstVisit
            ? (0, win - before, inFirstVisit) : (1, win - before - inFirstVisit, after - before - inFirstVisit);
        return Joined.AddMinutes(day * 1440 + StartOf(visit) + MinutesForWin + (place - 1) * MinutesBetween(wins));
    }

    // ---- arena

    public static DateTime ArenaAt(DateTime time) => Crowd.FirstArena + Math.Floor((time - Crowd.FirstArena) / Crowd.ArenaLength) * Crowd.ArenaLength;

    /// <summary>Rounds that the player plays in an arena, from one to all.</summary>
    int RoundsToPlay => 1 + (int)(ArenaRounds * Luck(Chance.ArenaRounds));

    /// <summary>Returns the rounds and trophies won until `time`, in the arena that began at `start`. The player takes part in some arenas only, and
    /// plays during the usual visits. The first round is mostly on the first visit, so that players who enter early have rivals, and the last one
    /// near the end. Nobody wins all rounds at the first try, so a player who does is first.</summary>
    public ArenaResult InArena(DateTime start, DateTime time, int mostRounds = ArenaRounds)
    {
        var arena = (int)Math.Round((start - Crowd.FirstArena) / Crowd.ArenaLength);
        var result = new ArenaResult();
        if ((arena + _number) % ArenasForOne != 0) return result;
        var (first, end) = (VisitAfter(start), VisitAfter(start + Crowd.ArenaLength - _longestRound));
        var rounds = RoundsToPlay;
        for (var round = 0; round < Math.Min(rounds, mostRounds); round++)
        {
            var which = 20 * arena + 3 * round;
            var luck = Luck(Chance.ArenaRound, which);
            var part = (round == 0 ? luck * luck * luck : round + luck) / rounds;
            var seated = VisitOf(first + (int)(part * (end - first))).AddMinutes(MinutesOfVisit * Luck(Chance.ArenaRound, which + 1));
            var tries = TriesFor(Luck(Chance.ArenaRound, which + 2));
            if (tries == 1 && result.Trophies == (ArenaRounds - 1) * MostTrophies) tries = 2;
            var played = (seated > result.Latest ? seated : result.Latest).AddMinutes(tries * MinutesForWin);
            if (played > time) break;
            if (played < Joined) continue;
            result = new(result.Rounds + 1, result.Trophies + _trophiesOfTry[tries - 1], result.Rounds == 0 ? played : result.Entered, played);
        }
        return result;
    }

    /// <summary>Trophies for a round that is won at the first try.</summary>
    public const int MostTrophies = 5;
    static readonly int[] _trophiesOfTry = [MostTrophies, 3, 2];

    const double MinutesOfVisit = 60;

    /// <summary>Longest time from the start of a visit to the end of its last round.</summary>
    static readonly TimeSpan _longestRound = TimeSpan.FromMinutes(MinutesOfVisit + 45);

    /// <summary>Returns when a visit begins; there are two a day since the player joined.</summary>
    DateTime VisitOf(int visit) => Joined.AddMinutes(Math.Floor(visit / 2.0) * 1440 + StartOf(visit & 1));

    int VisitAfter(DateTime time) => (int)Math.Floor((time - Joined).TotalDays * 2) is var visit && VisitOf(visit) < time ? visit + 1 : visit;

    /// <summary>Returns after how many tries a round is won. Depending on the player, 40 to 90 % are won at the first one.</summary>
    int TriesFor(double luck)
    {
        var atFirstTry = 0.4 + 0.5 * Luck(Chance.ArenaSkill);
        return luck < atFirstTry ? 1 : luck < atFirstTry + 0.7 * (1 - atFirstTry) ? 2 : 3;
    }

    public int ArenaRoundsUntil(DateTime time)
    {
        var rounds = 0;
        for (var arena = ArenaAt(Joined); arena <= time; arena += Crowd.ArenaLength) rounds += InArena(arena, time).Rounds;
        return rounds;
    }
}
