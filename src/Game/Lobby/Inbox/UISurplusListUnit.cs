namespace Fernwick;

/// <summary>A letter in the inbox: who has sent it, a few words, what it brings, and when it came.</summary>
public sealed class UISurplusListUnit : AUIScrollListUnit<ASurplusList.Item>
{
    /// <summary>Days for which the letter shows its age. It never expires.</summary>
    const int DaysTold = 7;

    /// <summary>Number of texts for letters from the host. They take turns, because several letters may come at once.</summary>
    const int HostWords = 3;

    Image _face = null!;

    Text _wordsText = null!, _sourceText = null!, _addedTimeText = null!;
    Node _useButtonIcon = null!, _full = null!, _opened = null!;

    /// <summary>Time at which the letter came, if it is read again.</summary>
    Text _keptSinceText = null!;
    Node _take = null!, _kept = null!, _swap = null!;
    Text _gainText = null!, _broughtText = null!;

    /// <summary>Shows what the letter has brought, after it was opened.</summary>
    Node _brought = null!, _broughtTime = null!;
    Image _broughtImage = null!;
    ASurplusList.Item _item = null!;

    protected override void OnSetInfo(ASurplusList.Item item)
    {
        _item = item;
        // Older letters hold the name itself in place of its ID.
        _sourceText.Value = StringDataManager.I.ContainsID(item.Source) ? StringDataManager.I.GetString(item.Source) : item.Source;
        var daysAgo = Calendar.Today - Calendar.LocalDayOf(GameTimeManager.At(item.AddedTicks));
        _addedTimeText.Node.Active = daysAgo < DaysTold;
        _addedTimeText.Value = SayDay(daysAgo);
        _keptSinceText.Value = !item.IsKept ? "" : daysAgo < DaysTold ? SayDay(daysAgo) : StringDataManager.I.GetString("inbox.earlier");
        var letterID = Letters.FindTextID(item.Source, item.Letter.number);
        // Fair tasks are done for somebody at the fair, who says thank you.
        var isThanks = item.Source.StartsWith("basic_mission.", StringComparison.Ordinal);
        _wordsText.Value = StringDataManager.I.GetString(item.Letter.about != "" ? item.Letter.about
            : letterID ?? (isThanks ? "inbox.from_tasks" : $"inbox.from_host_{item.Letter.number % HostWords}"), item.Letter.rival);
        // Show the sender or, for a fair task, the visitor who had asked for the task. All other letters show the host.
        _face.Picture = letterID is not null || isThanks ? Portraits.Of(item.Source) : Picture.Get("guide/host_head");
        _brought.Active = item is { IsOpened: true, IsKept: false };
        ShowBrought(item.Letter);
        ShowRoom(item.List.HasRoom);
    }

    void ShowBrought(PlayerRecord.SurplusData letter)
    {
        (_broughtTime.Active, _broughtImage.Node.Active) = (letter.minutes > 0, letter.minutes == 0);
        var (face, textID, count) = letter switch
        {
            { lives: > 0 } => ("ui/heart", "inbox.life_brought", letter.lives),
            { tickets: > 0 } => ("ui/ticket", "inbox.ticket_brought", letter.tickets),
            { coins: > 0 } => ("ui/coin", "inbox.coins_brought", letter.coins),
            { energy: > 0 } => ("ui/energy", "inbox.energy_brought", letter.energy),
            _ => ("ui/heart", "inbox.minutes_brought", letter.minutes),
        };
        _broughtImage.Picture = Picture.Get(face);
        _broughtText.Value = StringDataManager.I.GetString(textID, count);
    }

    static string SayDay(int daysAgo) => daysAgo > 1 ? StringDataManager.I.GetString("inbox.days_ago", daysAgo)
        : StringDataManager.I.GetString(daysAgo == 1 ? "inbox.yesterday" : "inbox.today");

    /// <summary>Updates the letter when lives are lost or come back.</summary>
    protected override void OnUpdate()
    {
        if (!_item.IsOpened && _item.List.HasRoom is var hasRoom && hasRoom != _take.Active)
            ShowRoom(hasRoom);
    }

    /// <summary>Shows whether there is room for what the letter holds.
    /// If not, the letter stays closed, and a touch says why; a button may swap it for energy.</summary>
    void ShowRoom(bool hasRoom)
    {
        var (isClosed, canSwap) = (!_item.IsOpened, !_item.IsOpened && _item.List.CanSwap);
        (_take.Active, _useButtonIcon.Active, _full.Active) = (isClosed && hasRoom, isClosed && (hasRoom || canSwap), isClosed && !hasRoom);
        _opened.Active = _item is { IsOpened: true, IsKept: false };
        (_kept.Active, _swap.Active) = (!canSwap, canSwap);
        _gainText.Value = $"+{ASurplusList.EnergyFor(1)}";
    }

    void OnBtnSwap() => _item.List.Swap(_item);

    /// <summary>Called for a touch anywhere on the letter, except on the button that swaps it.</summary>
    void OnBtn()
    {
        if (!_item.IsOpened) _item.List.Take(_item, _useButtonIcon.WorldPosition);
    }
}
