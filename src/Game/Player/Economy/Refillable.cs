namespace Fernwick;

/// <summary>Lives, tickets or energy: something that refills with time, up to a maximum.</summary>
public abstract class Refillable
{
    public static readonly Refillable Energy = new MergeEnergy();
    public static IEnumerable<Refillable> All => [LevelFare.Life, LevelFare.Ticket, Energy];

    public abstract int GetMax(PlayerRecord record);

    /// <summary>Ticks between two refills.</summary>
    public abstract long Period { get; }

    /// <summary>UTC ticks of the last refill.</summary>
    public abstract ref long LastFill(PlayerRecord record);

    /// <summary>UTC ticks of the last refill that would have come if the clock had not leapt ahead.
    /// Replaces `LastFill` when the clock leaps back.</summary>
    protected abstract ref long PaidUntil(PlayerRecord record);

    public abstract int Count(PlayerRecord record);

    /// <summary>Adds lives, tickets or energy that the player has not bought.</summary>
    public abstract void Add(PlayerRecord record, int count);

    public bool IsFull(PlayerRecord record) => Count(record) >= GetMax(record);

    public void Refill(PlayerRecord record, DateTime now)
    {
        var count = TakeRefills(record, ref LastFill(record), now);
        if (count <= 0) return;
        PaidUntil(record) += count * Period;
        Add(record, count);
    }

    /// <summary>Called before a life, a ticket or energy is spent. If the balance is full, the wait for the next refill begins now.</summary>
    public void BeginToWait(PlayerRecord record, DateTime now)
    {
        if (IsFull(record)) LastFill(record) = Math.Max(Since(record, now), now.Ticks);
    }

    // ---- a clock that leaps

    /// <summary>Called when the clock has leapt ahead. `from`: time before the leap.</summary>
    internal void NoteLeap(PlayerRecord record, long from) =>
        PaidUntil(record) = IsFull(record) ? Math.Max(LastFill(record), from) : LastFill(record);

    /// <summary>Called when a clock that was ahead leaps back. If refills came too early, the wait for the next one gets longer.</summary>
    internal void PayBack(PlayerRecord record) => LastFill(record) = Math.Max(LastFill(record), PaidUntil(record));

    /// <summary>Returns when the wait for the next refill began. After `PayBack`, this may lie in the future;
    /// a time more than a week ahead is replaced by `now`.</summary>
    long Since(PlayerRecord record, DateTime now) =>
        LastFill(record) - now.Ticks > 7 * TimeSpan.TicksPerDay ? now.Ticks : Math.Max(LastFill(record), 0);

    /// <summary>Returns how many refills are due, at most as many as there is room for. Adds their periods to `lastTicks`.</summary>
    int TakeRefills(PlayerRecord record, ref long lastTicks, DateTime now)
    {
        lastTicks = Since(record, now);
        var room = GetMax(record) - Count(record);
        if (room <= 0 || Period <= 0 || lastTicks > now.Ticks) return 0;
        var count = (int)Math.Min((now.Ticks - lastTicks) / Period, room);
        lastTicks += count * Period;
        return count;
    }

    // ---- for screens: counts with the refills that are due since the last protocol

    public int CountNow(PlayerView? player) => player is null ? 0 : Count(player.Record) + CountDue(player.Record);

    /// <summary>Returns the refills that are due since the record was saved.</summary>
    public int CountDue(PlayerRecord record)
    {
        var lastTicks = 0L;
        return TakeRefills(record, ref lastTicks, GameTimeManager.UtcNow);
    }

    public int MissingNow(PlayerView player) => GetMax(player.Record) - CountNow(player);

    /// <summary>Returns the ticks until the next refill.</summary>
    public long TimeToNext(PlayerView player)
    {
        var now = GameTimeManager.UtcNow;
        var passed = now.Ticks - Since(player.Record, now);
        return Period - (passed < 0 ? passed : passed % Period);
    }

    public long TimeToFull(PlayerView player) => TimeToNext(player) + (MissingNow(player) - 1) * Period;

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
