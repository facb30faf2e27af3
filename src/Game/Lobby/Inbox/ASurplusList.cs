namespace Fernwick;

/// Lives or tickets that had no room. The player takes them one by one.
public abstract class ASurplusList : AUIScrollList<UISurplusListUnit, ASurplusList.Item>
{
    public sealed record Item(ASurplusList List, string Source, long AddedTimeTicks);

    /// Seen when there is nothing.
    Node _empty = null!;

    /// One has been taken.
    public event Action? Changed;

    protected abstract CurrencyType Currency { get; }
    protected abstract TimeBasedItemType Unlimited { get; }
    protected abstract ProtocolID Taking { get; }
    protected abstract ProtocolErrorCode FullCode { get; }
    protected abstract string FullMessageID { get; }
    protected abstract IEnumerable<Item> GetItems(PlayerView player);

    public void SetInfo(bool resetScroll = true)
    {
        MakeList(GetItems(Global.Player!), resetScroll);
        _empty.Active = GetDataCount() == 0;
    }

    /// It flies to its counter from there.
    internal void Take(Item item, Vector2 from)
    {
        if (Global.Player!.IsActivatedTimeBasedItem(Unlimited, GameTimeManager.UtcNow.Ticks))
        {
            SayFull();
            return;
        }
        var request = new AConsumeSurplusProtocol.RequestParam { addedTimeTickList = [item.AddedTimeTicks] };
        ProtocolManager.I.Ask<AConsumeSurplusProtocol.ResponseParam>(Taking, request, response =>
        {
            TopBar.I?.UITopBar?.GetItem(Currency)?.Expect(response.addedCount).Fly(from);
            SetInfo(resetScroll: false);
            Changed?.Invoke();
        }, error =>
        {
            if (error == FullCode) SayFull();
        });
    }

    void SayFull() => ToastManager.I.Show(StringDataManager.I.GetString(FullMessageID));
}

public sealed class UISurplusLifeList : ASurplusList
{
    protected override CurrencyType Currency => CurrencyType.Life;
    protected override TimeBasedItemType Unlimited => TimeBasedItemType.Heart;
    protected override ProtocolID Taking => ProtocolID.ConsumeSurplusHeart;
    protected override ProtocolErrorCode FullCode => ProtocolErrorCode.FullHeart;
    protected override string FullMessageID => "lives_more.full_toast_message";
    protected override IEnumerable<Item> GetItems(PlayerView player) =>
        player.SurplusLifeInfoList.Select(life => new Item(this, life.source ?? "", life.addedTimeTicks));
}

public sealed class UITicketsInboxList : ASurplusList
{
    protected override CurrencyType Currency => CurrencyType.Ticket;
    protected override TimeBasedItemType Unlimited => TimeBasedItemType.Ticket;
    protected override ProtocolID Taking => ProtocolID.ConsumeSurplusTicket;
    protected override ProtocolErrorCode FullCode => ProtocolErrorCode.FullTicket;
    protected override string FullMessageID => "tickets_more.full_toast_message";
    protected override IEnumerable<Item> GetItems(PlayerView player) =>
        player.SurplusTicketInfoList.Select(ticket => new Item(this, ticket.source ?? "", ticket.addedTimeTicks));
}
