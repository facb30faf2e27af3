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

    /// Up to when the time that passed unseen has been paid: later than now, if the clock was ahead.
    protected abstract ref long PaidUntil(PlayerRecord record);

    public abstract int Count(PlayerRecord record);

    /// What the game gives. All that is not bought.
    public abstract void Add(PlayerRecord record, int count);

    public bool IsFull(PlayerRecord record) => Count(record) >= GetMax(record);

    /// Unseen is what passed in a leap of the clock: a night away, or a wrong time.
    public void Refill(PlayerRecord record, DateTime now, bool isUnseen = false)
    {
        var count = TakeRefills(record, ref LastFill(record), now);
        if (count <= 0) return;
        if (isUnseen) PaidUntil(record) = LastFill(record);
        Add(record, count);
    }

    /// One is about to be spent: from a full balance the time begins anew.
    public void BeginToWait(PlayerRecord record, DateTime now)
    {
        if (IsFull(record)) LastFill(record) = Begin(record, now);
    }

    /// What a wrong clock has paid is not paid again. It never pays more than a full balance ahead: what lies further belongs to another time,
    /// and waiting for it could take years.
    long Begin(PlayerRecord record, DateTime now)
    {
        var paidUntil = PaidUntil(record);
        return paidUntil > now.Ticks && paidUntil - now.Ticks <= GetMax(record) * Period ? paidUntil : now.Ticks;
    }

    /// One that lies ahead was written while the clock was wrong.
    long Since(PlayerRecord record, DateTime now) =>
        LastFill(record) > now.Ticks ? Begin(record, now) : Math.Max(LastFill(record), 0);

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

    public int CountNow(PlayerView? player)
    {
        if (player is null) return 0;
        var lastTicks = 0L;
        return Count(player.Record) + TakeRefills(player.Record, ref lastTicks, GameTimeManager.UtcNow);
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
        public override ref long LastFill(PlayerRecord record) => ref record.lastEnergyFillTimeTicks;
        protected override ref long PaidUntil(PlayerRecord record) => ref record.energyPaidUntilTicks;
        public override int Count(PlayerRecord record) => record.GetEnergy();
        public override void Add(PlayerRecord record, int count) => record.AddEnergy_Rewarded(count);
    }
}
