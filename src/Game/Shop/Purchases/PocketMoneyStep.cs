namespace Fernwick;

/// <summary>Gives the week's pocket money when the player first comes into the fair in a week, but not while the host greets on a new day: then it
/// comes after the next level. If the player opens the shop earlier, the shop gives it.</summary>
public sealed class PocketMoneyStep : ALobbyStep
{
    public override IEnumerator<Wait> Prepare()
    {
        if (Visit.Coming is not (Coming.NewDay or Coming.Morning) && IsDue) yield return Fetch();
    }

    public static bool IsDue => IAPManager.I?.Store is PocketMoneyStore && Global.Player is { } player
        && PocketMoney.IsDue(player.Record, GameTimeManager.UtcNow);

    public static Wait Fetch(Action? onGiven = null) => ProtocolManager.I.Ask<Protocol_GetPocketMoney.ResponseParam>(ProtocolID.GetPocketMoney,
        new Protocol_GetPocketMoney.RequestParam(), response =>
        {
            ToastManager.I.Show(response.given == 0 ? StringDataManager.I.GetString("pocket_money.full")
                : StringDataManager.I.GetString("pocket_money.new", PocketMoney.Write(response.given)));
            onGiven?.Invoke();
        });
}
