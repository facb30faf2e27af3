namespace Fernwick;

/// What time gives back, in whole periods and never above the maximum.
public abstract partial class AProtocol
{
    protected void Refill(PlayerRecord? record, DateTime now)
    {
        if (record is null) return;
        UpdateHeart(record, now);
        UpdateTicket(record, now);
        UpdateEnergy(record, now);
    }

    public void UpdateHeart(PlayerRecord record, DateTime now)
    {
        var count = RefillRules.TakeRefills(ref record.lastLifeFillTimeTicks, now, RefillRules.GetHeartFillTimeTicks(),
            RefillRules.GetHeartMax(record) - record.GetLife());
        if (count > 0) record.AddLife_Rewarded(count);
    }

    public void UpdateTicket(PlayerRecord record, DateTime now)
    {
        var count = RefillRules.TakeRefills(ref record.lastTicketFillTimeTicks, now, RefillRules.GetTicketFillTimeTicks(),
            RefillRules.GetTicketMax(record) - record.GetTicket());
        if (count > 0) record.AddTicket_Rewarded(count);
    }

    public void UpdateEnergy(PlayerRecord record, DateTime now) => RefillRules.RefillEnergy(record, now);
}
