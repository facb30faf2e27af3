namespace Fernwick;

/// The first visit of a week, but not in the midst of the day's greeting.
public sealed class PocketMoneyStep : ALobbyStep
{
    public override IEnumerator<Wait> Process()
    {
        if (Arrival.IsBeforePresent || IAPManager.I.Store is not PocketMoneyStore || Global.Player is not { } player) yield break;
        if (!PocketMoney.IsDue(player.Record, GameTimeManager.UtcNow)) yield break;
        yield return ProtocolManager.I.Ask<Protocol_GetPocketMoney.ResponseParam>(ProtocolID.GetPocketMoney,
            new Protocol_GetPocketMoney.RequestParam(), static response =>
            {
                if (response.given > 0) ToastManager.I.Show(StringDataManager.I.GetString("pocket_money.new", PocketMoney.Write(response.given)));
            });
    }
}
