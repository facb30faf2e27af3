namespace Fernwick;

/// Lives or tickets that had no room. The player takes them one by one, or all at once as energy.
public abstract class ASurplusList : AUIScrollList<UISurplusListUnit, ASurplusList.Item>
{
    public sealed record Item(ASurplusList List, PlayerRecord.SurplusData Letter, bool IsOpened)
    {
        /// The player knows what it has brought.
        public bool IsKept { get; init; }

        public string Source => Letter.source ?? "";
        public long AddedTicks => Letter.addedTicks;
    }

    const float SecondsBetween = 0.12f;

    /// Seen when there is nothing.
    Node _empty = null!;

    /// The button for all of them: so much energy.
    Node _all = null!;
    Text _allText = null!;

    /// Says why none is needed now, where the host doesn't.
    Node? _free = null;

    /// Where it says what they have brought.
    Node _told = null!;
    bool _hadRoom;

    /// Those that the player opens lie where they lay, until the inbox is closed.
    readonly List<PlayerRecord.SurplusData> _justOpened = [];

    /// One has been taken.
    public event Action? Changed;

    protected abstract LevelFare Fare { get; }

    internal bool HasRoom => Global.Player is { } player && Fare.HasRoom(player);

    internal bool CanSwap => Global.Player?.CanSwapLetters(Fare) is true;

    /// What lies in so many becomes that, whenever they are opened.
    internal static int EnergyFor(int letters) => letters * ConstDataManager.I.Data.surplusEnergy;

    /// Those that still hold something.
    IEnumerable<Item> Closed => Enumerable.Range(0, GetDataCount()).Select(GetData).Where(static item => !item.IsOpened);

    public int CountClosed() => Closed.Count();

    /// What the player has not read yet lies on top, whatever it has brought. Then comes what can still be taken, and last what can be read again,
    /// each with the newest first.
    public void SetInfo()
    {
        var record = Global.Player!.Record;
        var letters = (Fare.Inbox(record) ?? []).Select(one => new Item(this, one, IsOpened: false))
            .Concat(_justOpened.Select(one => new Item(this, one, IsOpened: true)));
        var opened = Fare != record.FareInLetters ? [] : record.openedLetters
            .Where(one => !_justOpened.Exists(just => just.addedTicks == one.addedTicks))
            .Select(one => new Item(this, one, IsOpened: true) { IsKept = one.addedTicks <= Global.Notes!.readLetterTicks || IsOfAnotherDay(one) });
        MakeList([.. letters.OrderByDescending(static item => item.AddedTicks).Concat(opened.OrderByDescending(static item => item.AddedTicks))
            .OrderByDescending(static item => item.AddedTicks > Global.Notes!.readLetterTicks)]);
        if (_free is not null) _free.Active = Fare.IsFree(Global.Player!);
        ShowCount();
    }

    /// What it brought came with a prize then.
    static bool IsOfAnotherDay(PlayerRecord.SurplusData letter) => Calendar.LocalDayOf(GameTimeManager.At(letter.addedTicks)) < Calendar.Today;

    /// The player has seen what they brought.
    public void Close() => _justOpened.Clear();

    /// It flies to its counter from there.
    internal void Take(Item item, Vector2 from)
    {
        if (Fare.IsFree(Global.Player!))
        {
            SayFull();
            return;
        }
        var request = new AConsumeSurplusProtocol.RequestParam { addedTicksList = [item.AddedTicks] };
        ProtocolManager.I.Ask<AConsumeSurplusProtocol.ResponseParam>(Fare.InboxProtocol, request, response =>
        {
            TopBar.I?.UITopBar?.GetItem(Fare.Currency)?.Expect(response.addedCount).Fly(from);
            Open(item, response);
        }, error =>
        {
            if (error == Fare.FullCode) SayFull();
        });
    }

    /// From who has no use for another life.
    internal void Swap(Item item) => Swap(item, () => TellGain(1));

    /// One after the other: each has been settled when it leaves.
    public void SwapAll() => StartRoutine(ProcessAll());

    IEnumerator<Wait> ProcessAll()
    {
        using var dimmer = TopDimmer.I.Hold("ASurplusList.ProcessAll");
        var taken = 0;
        while (Closed.LastOrDefault() is { } letter)
        {
            var left = CountClosed();
            yield return Swap(letter, () => taken++);
            if (CountClosed() == left) break;
            yield return Wait.Seconds(SecondsBetween);
        }
        if (taken > 0) TellGain(taken);
    }

    Wait Swap(Item item, Action onDone) => ProtocolManager.I.Ask<AConsumeSurplusProtocol.ResponseParam>(Fare.InboxProtocol,
        new AConsumeSurplusProtocol.RequestParam { addedTicksList = [item.AddedTicks], asEnergy = true }, response =>
        {
            Open(item, response);
            onDone();
        });

    /// Below the sheet, where it covers nothing.
    void TellGain(int letters) => ToastManager.I.ShowTweeningToastMessageToWorldPos(
        StringDataManager.I.GetString("inbox.energy_taken", EnergyFor(letters)), _told.WorldPosition);

    void Open(Item item, AConsumeSurplusProtocol.ResponseParam response)
    {
        var letter = response.openedLetters[0];
        _justOpened.Add(letter);
        Replace(item, item with { Letter = letter, IsOpened = true });
        ShowCount();
        Changed?.Invoke();
    }

    void ShowCount()
    {
        _hadRoom = HasRoom;
        var closed = CountClosed();
        (_empty.Active, _all.Active) = (GetDataCount() == 0, closed > 1 && CanSwap);
        _allText.SetNumber(EnergyFor(closed));
    }

    /// A life may be lost, or grow, while the player looks.
    protected override void OnUpdate()
    {
        if (HasRoom != _hadRoom) ShowCount();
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
