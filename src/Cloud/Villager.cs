namespace Fernwick;

/// An invented player. All that they ever do follows from their number, so they cost no storage, and everyone sees the same. Contests
/// go on while the game is updated: never change what a villager wins in a day, begin a new prefix instead.
readonly struct Villager
{
    public const string Prefix = "crowd_";
    public const int MinutesOfStay = 60 * 24 * 60;

    /// The game's own constant says the same; its tests hold them together.
    public const int ArenaRounds = 5;

    /// So many arenas begin for each one that they come to.
    const int ArenasForOne = 4;

    static readonly DateTime firstArrival = new(2020, 1, 1, 0, 0, 0, DateTimeKind.Utc);

    readonly int number;

    public Villager(int number)
    {
        this.number = number;
        Pace = 0.7 * Math.Pow(50, Luck(Chance.Pace));
    }

    /// One joins every minute.
    public static int NewestAt(DateTime time) => (int)(time - firstArrival).TotalMinutes;

    public string ID => $"{Prefix}{number}";

    /// Levels won a day, from 0.7 to 35.
    public double Pace { get; }

    DateTime Joined => firstArrival.AddMinutes(number);

    /// What is left to chance, each under a number of its own. Those with a day, a visit or a round to them need all that follow, too.
    public enum Chance
    {
        Country = 0, Pace = 1, Visit = 2, Minutes = 4, ArenaRounds = 5, ArenaSkill = 6, Name = 7, HasNumber = 8, Number = 9, Day = 10,
        ArenaRound = 1000,
    }

    /// From 0 to 1, always the same for the same question.
    public double Luck(Chance chance, int which = 0)
    {
        var bits = ((ulong)(uint)number << 32 | (uint)chance + (uint)which) + 0x9E3779B97F4A7C15;
        bits = (bits ^ bits >> 30) * 0xBF58476D1CE4E5B9;
        bits = (bits ^ bits >> 27) * 0x94D049BB133111EB;
        return ((bits ^ bits >> 31) >> 11) * (1.0 / (1UL << 53));
    }

    // ---- levels

    /// Days differ, and nothing is summed up.
    int WonBefore(int day) => day <= 0 ? 0 : (int)(Pace * (day + 0.7 * Luck(Chance.Day, day)));

    /// They play at an hour of their own, and many a second time for what is left of the day's wins.
    double StartOf(int visit) => 60 * (12 * visit + 9 * Luck(Chance.Visit, visit));

    static int WonInFirstVisit(int today) => today - today / 4;

    double MinutesForWin => 3 + 2 * Luck(Chance.Minutes);

    /// After the first win. Who wins little takes time for it.
    double MinutesBetween(int wins) => MinutesForWin * Math.Max(1, WinsWithoutRest / wins);

    const double WinsWithoutRest = 12;

    /// Has sat down not long ago. However much they win, the chance is the same.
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

    /// When the nth level was won; for none, when they joined.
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

    /// So many rounds of an arena are theirs, from one to all.
    int RoundsToPlay => 1 + (int)(ArenaRounds * Luck(Chance.ArenaRounds));

    /// Rounds played and trophies won until the time, in the arena that began then. They come to some of them, and play when they are here anyway, a
    /// few minutes for each try: the first round mostly on their first visit, so that whoever enters early has company, the last one near the end.
    /// None of them wins all rounds at the first try: whoever does is first.
    public ArenaResult InArena(DateTime start, DateTime time, int mostRounds = ArenaRounds)
    {
        var arena = (int)Math.Round((start - Crowd.FirstArena) / Crowd.ArenaLength);
        var result = new ArenaResult();
        if ((arena + number) % ArenasForOne != 0) return result;
        var (first, end) = (VisitAfter(start), VisitAfter(start + Crowd.ArenaLength - longestRound));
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
            result = new(result.Rounds + 1, result.Trophies + trophiesOfTry[tries - 1], result.Rounds == 0 ? played : result.Entered, played);
        }
        return result;
    }

    /// Of a round.
    public const int MostTrophies = 5;
    static readonly int[] trophiesOfTry = [MostTrophies, 3, 2];

    const double MinutesOfVisit = 60;

    /// With all the rounds of a visit, from its beginning.
    static readonly TimeSpan longestRound = TimeSpan.FromMinutes(MinutesOfVisit + 45);

    /// Two a day since they joined.
    DateTime VisitOf(int visit) => Joined.AddMinutes(Math.Floor(visit / 2.0) * 1440 + StartOf(visit & 1));

    int VisitAfter(DateTime time) => (int)Math.Floor((time - Joined).TotalDays * 2) is var visit && VisitOf(visit) < time ? visit + 1 : visit;

    /// They win 40 to 90 % of the rounds at the first try.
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
