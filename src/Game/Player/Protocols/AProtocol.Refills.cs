namespace Fernwick;

/// What time gives back, in whole periods and never above the maximum.
public abstract partial class AProtocol
{
    protected void Refill(ServerUserData? record, DateTime now)
    {
        if (record is null) return;
        UpdateHeart(record, now);
        UpdateTicket(record, now);
        UpdateEnergy(record, now);
    }

    public void UpdateHeart(ServerUserData record, DateTime now)
    {
        var count = NetworkLogic.TakeRefills(ref record.lastHeartFillTimeTicks, now, NetworkLogic.GetHeartFillTimeTicks(),
            NetworkLogic.GetHeartMax(record) - record.GetLife());
        if (count > 0) record.AddLife_Rewarded(count);
    }

    public void UpdateTicket(ServerUserData record, DateTime now)
    {
        var count = NetworkLogic.TakeRefills(ref record.lastTicketFillTimeTicks, now, NetworkLogic.GetTicketFillTimeTicks(),
            NetworkLogic.GetTicketMax(record) - record.GetTicket());
        if (count > 0) record.AddTicket_Rewarded(count);
    }

    public void UpdateEnergy(ServerUserData record, DateTime now) => NetworkLogic.RefillEnergy(record, now);
}
