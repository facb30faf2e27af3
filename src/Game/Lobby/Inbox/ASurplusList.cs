namespace Fernwick;

/// Lists letters with lives or tickets for which the player had no room. They can be taken one by one, or all at once as energy.
public abstract class ASurplusList : AUIScrollList<UISurplusListUnit, ASurplusList.Item>
{
    public sealed record Item(ASurplusList List, PlayerRecord.SurplusData Letter, bool IsOpened)
    {
        /// True for an opened letter that no longer shows what it has brought, but only its words.
        public bool IsKept { get; init; }

        public string Source => Letter.source ?? "";
        public long AddedTicks => Letter.addedTicks;
    }

    const float SecondsBetween = 0.12f;

    /// Shown if the list is empty.
    Node _empty = null!;

    /// The button that takes all letters as energy, and the amount.
    Node _all = null!;
    Text _allText = null!;

    /// Shown while levels cost nothing, to say that no letter is needed now. If the list is empty, the host says so instead. Null on screens where the
    /// host always does.
    Node? _free = null;

    /// Place of the message that tells what the letters have brought.
    Node _told = null!;
    bool _hadRoom;

    /// Letters opened since the inbox was opened: they keep their places until it is closed.
    readonly List<PlayerRecord.SurplusData> _justOpened = [];

    /// Raised when a letter was opened.
    public event Action? Changed;

    protected abstract LevelFare Fare { get; }

    internal bool HasRoom => Global.Player is { } player && Fare.HasRoom(player);

    internal bool CanSwap => Global.Player?.CanSwapLetters(Fare) is true;

    /// Returns the energy for this many letters.
    internal static int EnergyFor(int letters) => letters * ConstDataManager.I.Data.surplusEnergy;

    /// Letters that still hold something.
    IEnumerable<Item> Closed => Enumerable.Range(0, GetDataCount()).Select(GetData).Where(static item => !item.IsOpened);

    public int CountClosed() => Closed.Count();

    /// Shows unread letters first, then those that can still be taken, and last those that can only be read again. In each group the newest is first.
    public void SetInfo()
    {
        var record = Global.Player!.Record;
        var letters = (Fare.Inbox(record) ?? []).Select(one => new Item(this, one, IsOpened: false))
            .Concat(_justOpened.Select(one => new Item(this, one, IsOpened: true)));
        var opened = Fare != record.FareInLetters ? [] : record.openedLetters
            .Where(one => !_justOpened.Exists(just => just.addedTicks == one.addedTicks))
            .Select(one => new Item(this, one, IsOpened: true) { IsKept = !Global.Notes!.IsUnread(one) || IsOfAnotherDay(one) });
        MakeList([.. letters.OrderByDescending(static item => item.AddedTicks).Concat(opened.OrderByDescending(static item => item.AddedTicks))
            .OrderByDescending(static item => Global.Notes!.IsUnread(item.Letter))]);
        if (_free is not null && Fare.IsFree(Global.Player!))
        {
            _free.Active = GetDataCount() > 0;
            _empty.Find("words")!.Require<Text>().Key = _free.Find<Text>()!.Key;
        }
        ShowCount();
    }

    /// True if the letter came on an earlier day. An opened letter from then shows only its words.
    static bool IsOfAnotherDay(PlayerRecord.SurplusData letter) => Calendar.LocalDayOf(GameTimeManager.At(letter.addedTicks)) < Calendar.Today;

    /// Called when the inbox is closed.
    public void Close() => _justOpened.Clear();

    /// Takes the life or ticket, which flies from here to its counter.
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

    /// Takes the letter as energy, for players who have no use for another life.
    internal void Swap(Item item) => Swap(item, () => TellGain(1));

    /// Takes all letters as energy, one after the other: each is saved before the next one.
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

    /// Shows the energy that was gained, below the list, where it covers nothing.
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
        _allText.Value = $"+{EnergyFor(closed)}";
    }

    /// Updates the list when lives are lost or come back: letters can then be taken, or no longer.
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
