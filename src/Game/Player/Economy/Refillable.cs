namespace Fernwick;

/// What comes back with time, up to a maximum.
public abstract class Refillable
{
    public static readonly Refillable Energy = new MergeEnergy();

    public abstract int GetMax(PlayerRecord record);

    /// Ticks until one more is back.
    public abstract long Period { get; }

    /// When the last one came back, in ticks.
    public abstract ref long LastFill(PlayerRecord record);
    public abstract int Count(PlayerRecord record);

    /// What the game gives. All that is not bought.
    public abstract void Add(PlayerRecord record, int count);

    public bool IsFull(PlayerRecord record) => Count(record) >= GetMax(record);

    public void Refill(PlayerRecord record, DateTime now)
    {
        var count = TakeRefills(ref LastFill(record), now, GetMax(record) - Count(record));
        if (count > 0) Add(record, count);
    }

    /// One is about to be spent: from a full balance the time begins anew.
    public void BeginToWait(PlayerRecord record, DateTime now)
    {
        if (IsFull(record)) LastFill(record) = now.Ticks;
    }

    /// How many have come back. Moves the time on by as many periods as there is room for. One that lies ahead was written while
    /// the clock was wrong: waiting for it could take years.
    int TakeRefills(ref long lastTicks, DateTime now, int room)
    {
        lastTicks = Math.Clamp(lastTicks, 0, now.Ticks);
        if (room <= 0 || Period <= 0) return 0;
        var count = (int)Math.Min((now.Ticks - lastTicks) / Period, room);
        lastTicks += count * Period;
        return count;
    }

    // ---- for screens: with what has come back since the last protocol. The next protocol will say the same.

    public int CountNow(PlayerView? player)
    {
        if (player is null) return 0;
        var (count, lastTicks) = (Count(player.Record), LastFill(player.Record));
        return count + TakeRefills(ref lastTicks, GameTimeManager.UtcNow, GetMax(player.Record) - count);
    }

    public int MissingNow(PlayerView player) => GetMax(player.Record) - CountNow(player);

    /// Ticks.
    public long TimeToNext(PlayerView player) => Period - Math.Max(0, GameTimeManager.UtcNow.Ticks - LastFill(player.Record)) % Period;
    public long TimeToFull(PlayerView player) => TimeToNext(player) + (MissingNow(player) - 1) * Period;

    /// For the merge board.
    sealed class MergeEnergy : Refillable
    {
        public override int GetMax(PlayerRecord _) => ConstDataManager.I.Data.energyMax;
        public override long Period => ConstDataManager.I.Data.energyFillTimeMinute * TimeSpan.TicksPerMinute;
        public override ref long LastFill(PlayerRecord record) => ref record.lastEnergyFillTimeTicks;
        public override int Count(PlayerRecord record) => record.GetEnergy();
        public override void Add(PlayerRecord record, int count) => record.AddEnergy_Rewarded(count);
    }
}
