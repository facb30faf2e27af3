namespace Fernwick;

/// One of them, as a present: who sends it, with a word, for what and when.
public sealed class UISurplusListUnit : AUIScrollListUnit<ASurplusList.Item>
{
    /// Later, nobody counts the days: it keeps for ever.
    const int DaysTold = 7;

    /// The host has so many things to say, and several of his presents come at once.
    const int HostWords = 3;

    Image _face = null!;

    /// What it brings now: a life or a ticket, or what the player gets who has no use for one.
    Image _fareImage = null!;
    Picture? _fare;
    Text _wordsText = null!, _sourceText = null!, _addedTimeText = null!;
    Node _useButtonIcon = null!, _full = null!, _opened = null!;

    /// When it came, for who reads it again.
    Text _keptSinceText = null!;
    Node _take = null!, _kept = null!, _swap = null!;
    Text _gainText = null!, _broughtText = null!;

    /// What it has brought at once.
    Node _brought = null!, _broughtTime = null!;
    Image _broughtImage = null!;
    ASurplusList.Item _item = null!;

    protected override void OnSetInfo(ASurplusList.Item item)
    {
        _item = item;
        // Older ones hold the words themselves.
        _sourceText.Value = StringDataManager.I.ContainsID(item.Source) ? StringDataManager.I.GetString(item.Source) : item.Source;
        var daysAgo = Calendar.Today - Calendar.LocalDayOf(GameTimeManager.At(item.AddedTicks));
        _addedTimeText.Node.Active = daysAgo < DaysTold;
        _addedTimeText.Value = SayDay(daysAgo);
        _keptSinceText.Value = !item.IsKept ? "" : daysAgo < DaysTold ? SayDay(daysAgo) : StringDataManager.I.GetString("inbox.earlier");
        var letterID = Letters.FindTextID(item.Source, item.Letter.number);
        // Each fair task is done for somebody at the fair.
        var isThanks = item.Source.StartsWith("basic_mission.", StringComparison.Ordinal);
        _wordsText.Value = StringDataManager.I.GetString(item.Letter.about != "" ? item.Letter.about
            : letterID ?? (isThanks ? "inbox.from_tasks" : $"inbox.from_host_{item.Letter.number % HostWords}"), item.Letter.rival);
        // The face that asked for it, whoever else has written.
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

    /// A life may be lost, or grow, while the player looks.
    protected override void OnUpdate()
    {
        if (!_item.IsOpened && _item.List.HasRoom is var hasRoom && hasRoom != _take.Active)
            ShowRoom(hasRoom);
    }

    /// What can't be taken now is worth some energy for the island, or waits. Then whoever touches it all the same is told why.
    void ShowRoom(bool hasRoom)
    {
        var (isClosed, canSwap) = (!_item.IsOpened, !_item.IsOpened && _item.List.CanSwap);
        (_take.Active, _useButtonIcon.Active, _full.Active) = (isClosed && hasRoom, isClosed && (hasRoom || canSwap), isClosed && !hasRoom);
        _opened.Active = _item is { IsOpened: true, IsKept: false };
        (_kept.Active, _swap.Active) = (!canSwap, canSwap);
        _gainText.SetNumber(ASurplusList.EnergyFor(1));
        _fare ??= _fareImage.Picture;
        _fareImage.Picture = canSwap && !hasRoom ? Picture.Get("ui/energy") : _fare;
    }

    void OnBtnSwap() => _item.List.Swap(_item);

    /// Anywhere on the letter: that does what its button says.
    void OnBtn()
    {
        if (_item.IsOpened) return;
        if (_swap.Active) OnBtnSwap();
        else _item.List.Take(_item, _useButtonIcon.WorldPosition);
    }
}
