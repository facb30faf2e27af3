namespace Fernwick;

/// What comes back with time, up to a maximum.
public abstract class Refillable
{
    public static readonly Refillable Energy = new MergeEnergy();
    public static IEnumerable<Refillable> All => [LevelFare.Life, LevelFare.Ticket, Energy];

    public abstract int GetMax(PlayerRecord record);

    /// Ticks until one more is back.
    public abstract long Period { get; }

    /// When the last one came back, in ticks.
    public abstract ref long LastFill(PlayerRecord record);

    /// Up to when the time is paid, on a clock that has not made its last leap ahead.
    protected abstract ref long PaidUntil(PlayerRecord record);

    public abstract int Count(PlayerRecord record);

    /// What the game gives. All that is not bought.
    public abstract void Add(PlayerRecord record, int count);

    public bool IsFull(PlayerRecord record) => Count(record) >= GetMax(record);

    public void Refill(PlayerRecord record, DateTime now)
    {
        var count = TakeRefills(record, ref LastFill(record), now);
        if (count <= 0) return;
        PaidUntil(record) += count * Period;
        Add(record, count);
    }

    /// One is about to be spent: from a full balance the time begins anew.
    public void BeginToWait(PlayerRecord record, DateTime now)
    {
        if (IsFull(record)) LastFill(record) = Math.Max(Since(record, now), now.Ticks);
    }

    // ---- a clock that leaps

    /// It has leapt ahead from there.
    internal void BeginToNote(PlayerRecord record, long from) =>
        PaidUntil(record) = IsFull(record) ? Math.Max(LastFill(record), from) : LastFill(record);

    /// It was wrong: the time to come has been paid.
    internal void PayBack(PlayerRecord record) => LastFill(record) = Math.Max(LastFill(record), PaidUntil(record));

    /// It lies ahead when the time to come has been paid. Nobody waits longer than a week for it.
    long Since(PlayerRecord record, DateTime now) =>
        LastFill(record) - now.Ticks > 7 * TimeSpan.TicksPerDay ? now.Ticks : Math.Max(LastFill(record), 0);

    /// How many have come back. Moves the time on by as many periods as there is room for.
    int TakeRefills(PlayerRecord record, ref long lastTicks, DateTime now)
    {
        lastTicks = Since(record, now);
        var room = GetMax(record) - Count(record);
        if (room <= 0 || Period <= 0 || lastTicks > now.Ticks) return 0;
        var count = (int)Math.Min((now.Ticks - lastTicks) / Period, room);
        lastTicks += count * Period;
        return count;
    }

    // ---- for screens: with what has come back since the last protocol. The next protocol will say the same.

    public int CountNow(PlayerView? player) => player is null ? 0 : Count(player.Record) + BackSince(player.Record);

    /// How many time has brought since the record was kept.
    public int BackSince(PlayerRecord record)
    {
        var lastTicks = 0L;
        return TakeRefills(record, ref lastTicks, GameTimeManager.UtcNow);
    }

    public int MissingNow(PlayerView player) => GetMax(player.Record) - CountNow(player);

    /// Ticks.
    public long TimeToNext(PlayerView player)
    {
        var now = GameTimeManager.UtcNow;
        var passed = now.Ticks - Since(player.Record, now);
        return Period - (passed < 0 ? passed : passed % Period);
    }

    public long TimeToFull(PlayerView player) => TimeToNext(player) + (MissingNow(player) - 1) * Period;

    /// For the merge board.
    sealed class MergeEnergy : Refillable
    {
        public override int GetMax(PlayerRecord _) => ConstDataManager.I.Data.energyMax;
        public override long Period => ConstDataManager.I.Data.energyFillTimeMinute * TimeSpan.TicksPerMinute;
        public override ref long LastFill(PlayerRecord record) => ref record.lastEnergyFillTicks;
        protected override ref long PaidUntil(PlayerRecord record) => ref record.energyPaidUntilTicks;
        public override int Count(PlayerRecord record) => record.GetEnergy();
        public override void Add(PlayerRecord record, int count) => record.AddEnergy_Rewarded(count);
    }
}
