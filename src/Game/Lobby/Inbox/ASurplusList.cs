namespace Fernwick;

/// Lives or tickets that had no room. The player takes them one by one.
public abstract class ASurplusList : AUIScrollList<UISurplusListUnit, ASurplusList.Item>
{
    public sealed record Item(ASurplusList List, string Source, Picture Face, long AddedTicks);

    /// Seen when there is nothing.
    Node _empty = null!;

    /// One has been taken.
    public event Action? Changed;

    protected abstract LevelFare Fare { get; }

    internal bool HasRoom => Global.Player is { } player && Fare.HasRoom(player);

    /// The newest lies on top.
    public void SetInfo()
    {
        var inbox = Fare.Inbox(Global.Player!.Record) ?? [];
        var senders = inbox.Select(static one => one.source ?? "").Distinct().ToArray();
        var faces = Portraits.OfAll(Array.ConvertAll(senders, static sender => ((string?)sender, 0)));
        MakeList(inbox.OrderByDescending(static one => one.addedTicks)
            .Select(one => new Item(this, one.source ?? "", faces[Array.IndexOf(senders, one.source ?? "")], one.addedTicks)));
        _empty.Active = GetDataCount() == 0;
    }

    /// It flies to its counter from there.
    internal void Take(Item item, Vector2 from)
    {
        if (Global.Player!.IsActivatedTimeBasedItem(Fare.Unlimited, GameTimeManager.UtcNow.Ticks))
        {
            SayFull();
            return;
        }
        var request = new AConsumeSurplusProtocol.RequestParam { addedTicksList = [item.AddedTicks] };
        ProtocolManager.I.Ask<AConsumeSurplusProtocol.ResponseParam>(Fare.InboxProtocol, request, response =>
        {
            TopBar.I?.UITopBar?.GetItem(Fare.Currency)?.Expect(response.addedCount).Fly(from);
            Leave(item);
        }, error =>
        {
            if (error == Fare.FullCode) SayFull();
        });
    }

    /// For the island, from who has no use for another life.
    internal void TakeEnergy(Item item) => ProtocolManager.I.Ask<AConsumeSurplusProtocol.ResponseParam>(Fare.InboxProtocol,
        new AConsumeSurplusProtocol.RequestParam { addedTicksList = [item.AddedTicks], asEnergy = true }, _ =>
        {
            // Above the list, where the next one can still be touched.
            ToastManager.I.ShowTweeningToastMessageToWorldPos(
                StringDataManager.I.GetString("inbox.energy_taken", ConstDataManager.I.Data.surplusEnergy),
                World.Pointer.Press.Position with { Y = Node.Rect!.WorldBox.Top });
            Leave(item);
        });

    void Leave(Item item)
    {
        Remove(item);
        _empty.Active = GetDataCount() == 0;
        Changed?.Invoke();
    }

    void SayFull() => ToastManager.I.ShowAtTouch(StringDataManager.I.GetString(Fare.FullMessageID));
}

public sealed class UISurplusLifeList : ASurplusList
{
    protected override LevelFare Fare => LevelFare.Life;
}

public sealed class UITicketsInboxList : ASurplusList
{
    protected override LevelFare Fare => LevelFare.Ticket;
}
