namespace Fernwick;

/// <summary>Lists letters with lives or tickets for which the player had no room. They can be taken one by one, or all at once as energy.</summary>
public abstract class ASurplusList : AUIScrollList<UISurplusListUnit, ASurplusList.Item>
{
    public sealed record Item(ASurplusList List, PlayerRecord.SurplusData Letter, bool IsOpened)
    {
        /// <summary>True for an opened letter that no longer shows what it has brought, but only its words.</summary>
        public bool IsKept { get; init; }

        public string Source => Letter.source ?? "";
        public long AddedTicks => Letter.addedTicks;
    }

    const float SecondsBetween = 0.12f;

    /// <summary>Shown if the list is empty.</summary>
    Node _empty = null!;

    /// <summary>The button that takes all letters as energy, and the amount.</summary>
    Node _all = null!;
    Text _allText = null!;

    /// <summary>Shown while levels cost nothing, to say that no letter is needed now. If the list is empty, the host says so instead.
    /// Null on screens where the host always does.</summary>
    Node? _free = null;

    /// <summary>Place of the message that tells what the letters have brought.</summary>
    Node _told = null!;
    bool _hadRoom;

    /// <summary>Letters opened since the inbox was opened: they keep their places until it is closed.</summary>
    readonly List<PlayerRecord.SurplusData> _justOpened = [];

    /// <summary>Raised when a letter was opened.</summary>
    public event Action? Changed;

    protected abstract LevelFare Fare { get; }

    internal bool HasRoom => Global.Player is { } player && Fare.HasRoom(player);

    internal bool CanSwap => Global.Player?.CanSwapLetters(Fare) is true;

    /// <summary>Returns the energy for this many letters.</summary>
    internal static int EnergyFor(int letters) => letters * ConstDataManager.I.Data.surplusEnergy;

    /// <summary>Letters that still hold something.</summary>
    IEnumerable<Item> Closed => Enumerable.Range(0, GetDataCount()).Select(GetData).Where(static item => !item.IsOpened);

    public int CountClosed() => Closed.Count();

    /// <summary>Shows unread letters first, then those that can still be taken, and last those that can only be read again.
    /// In each group the newest is first.</summary>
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

    /// <summary>True if the letter came on an earlier day. An opened letter from then shows only its words.</summary>
    static bool IsOfAnotherDay(PlayerRecord.SurplusData letter) => Calendar.LocalDayOf(GameTimeManager.At(letter.addedTicks)) < Calendar.Today;

    /// <summary>Called when the inbox is closed.</summary>
    public void Close() => _justOpened.Clear();

    /// <summary>Takes the life or ticket, which flies from here to its counter.</summary>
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

    /// <summary>Takes the letter as energy, for players who have no use for another life.</summary>
    internal void Swap(Item item) => Swap(item, () => TellGain(1));

    /// <summary>Takes all letters as energy, one after the other: each is saved before the next one.</summary>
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

    /// <summary>Shows the energy that was gained, below the list, where it covers nothing.</summary>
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

    /// <summary>Updates the list when lives are lost or come back: letters can then be taken, or no longer.</summary>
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
