namespace Fernwick;

/// An invented player. All that they ever do follows from their number, so they cost no storage, and everyone sees the same. Contests
/// go on while the game is updated: never change what a villager wins in a day, begin a new prefix instead.
readonly struct Villager
{
    public const string Prefix = "crowd_";
    public const int MinutesOfStay = 60 * 24 * 60;

    /// The game's own constants say the same; its tests hold them together.
    const int ArenaRounds = 5;
    const double ArenaLength = 7 * 24 * 60;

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

    public static DateTime ArenaAt(DateTime time) =>
        Crowd.FirstArena.AddMinutes(Math.Floor((time - Crowd.FirstArena).TotalMinutes / ArenaLength) * ArenaLength);

    /// So many rounds of each arena are theirs, from one to all.
    int RoundsToPlay => 1 + (int)(ArenaRounds * Luck(Chance.ArenaRounds));

    /// Plays on until the end, or nearly so.
    public bool IsRival => RoundsToPlay >= ArenaRounds - 1;

    /// Rounds played and trophies won until the time, in the arena that began then. Their rounds are spread over its days: the first one mostly in
    /// its first hours, so that whoever enters early has company. Who sits there together with a player has played so many, whatever the time.
    public ArenaResult InArena(DateTime start, DateTime time, int together = 0)
    {
        var arena = (int)((start - Crowd.FirstArena).TotalMinutes / ArenaLength);
        var result = new ArenaResult();
        for (var round = 0; round < RoundsToPlay; round++)
        {
            var which = 20 * arena + 2 * round;
            var luck = Luck(Chance.ArenaRound, which);
            var played = start.AddMinutes(MinutesForWin + (round == 0 ? luck * luck * luck : round + luck) * ArenaLength / ArenaRounds);
            if (played > time && round >= together) break;
            if (played < Joined) continue;
            result = new(result.Rounds + 1, result.Trophies + TrophiesFor(Luck(Chance.ArenaRound, which + 1)),
                result.Rounds == 0 ? played : result.Entered, played);
        }
        return result;
    }

    /// They win 50 to 95 % of the rounds at the first try.
    int TrophiesFor(double luck)
    {
        var atFirstTry = 0.5 + 0.45 * Luck(Chance.ArenaSkill);
        return luck < atFirstTry ? 5 : luck < atFirstTry + 0.7 * (1 - atFirstTry) ? 3 : 2;
    }

    public int ArenaRoundsUntil(DateTime time)
    {
        var rounds = 0;
        for (var arena = ArenaAt(Joined); arena <= time; arena = arena.AddMinutes(ArenaLength)) rounds += InArena(arena, time).Rounds;
        return rounds;
    }
}
