namespace Fernwick;

/// <summary>Shows at the fair what the player has finished: decorations on both sides of the gate, and pictures on the big tent above them. Small
/// things are in front of the stalls, in a garden, or on islets in the sky.
/// Great things, such as the big wheel and a balloon, grow part by part.</summary>
public sealed class FairDecoration : AFairKeepsake
{
    /// <summary>Part of the price of the first golden frame. Once the player has so many coins, the fair mentions golden frames.</summary>
    const float NearlyEnough = 0.8f;

    /// <summary>Popups in which things for the fair are bought or finished.</summary>
    static readonly PopupID[] _counters = [PopupID.Shop, PopupID.Gallery, PopupID.SeasonPackage];

    readonly List<Node> _frames = [], _goldenFrames = [], _smallPlaces = [];
    readonly List<Image> _pictures = [], _decorations = [], _smallThings = [];

    /// <summary>The parts of great things. Their pictures are set in the scene.</summary>
    readonly List<Node> _greatParts = [];
    Node _garden = null!;

    protected override void Show(PlayerRecord record)
    {
        foreach (var (image, row) in _decorations.Zip(FairPlaces.FindAtFair(record, KeepsakeKind.Decoration))) Show(image.Node, image, row?.AtFair);
        var bought = FairPlaces.FindAtFair(record, KeepsakeKind.Small);
        foreach (var (place, image, row) in _smallPlaces.Zip(_smallThings, bought)) Show(place, image, row?.AtFair);
        foreach (var (part, row) in _greatParts.Zip(bought.Skip(_smallPlaces.Count))) part.Active = row is not null;
        _garden.Active = _smallPlaces.Exists(place => place.Active && place.Parent == _garden);
        var pictures = FairPlaces.FindAtFair(record, KeepsakeKind.Picture);
        for (var i = 0; i < _frames.Count; i++)
        {
            Show(_frames[i], _pictures[i], pictures[i]?.GetPicture("picture"));
            _goldenFrames[i].Active = pictures[i] is { } row && record.HasGoldenFrame(row);
        }
    }

    protected override bool IsShopping => Array.Exists(_counters, static id => PopupManager.I.Contains(id));

    protected override bool MayComeForward =>
        PopupManager.I.GetCurrPopupData() is { Popup.TakesTouches: true } top && _counters.Contains(top.PopupID);

    /// <summary>Things that the player only puts up again are no news.</summary>
    protected override bool HasNews(PlayerRecord record, PlayerRecord before) =>
        Enum.GetValues<KeepsakeKind>().SelectMany(kind => FairPlaces.FindAtFair(record, kind)).OfType<ContentsEventData>()
            .Any(row => !SeasonRules.IsFinished(before, row) || IsNewlyFramed(row, record, before));

    static bool IsNewlyFramed(ContentsEventData row, PlayerRecord record, PlayerRecord before) =>
        record.HasGoldenFrame(row) && !before.HasGoldenFrame(row);

    /// <summary>The host's words come first, because they point at the place while it is still empty.</summary>
    protected override void Welcome(PlayerRecord record, PlayerRecord before)
    {
        var news = Enum.GetValues<KeepsakeKind>().SelectMany(kind => FindNews(record, before, kind)).ToArray();
        var told = Array.Find(news, static thing => thing.Words is not null) ?? news.FirstOrDefault();
        if (told is not null) (PopupManager.I.GetCurrPopupData()?.Popup as UIFairView)?.LookAt(told.Place);
        if (told?.Words is { } words) Say(words, told.Place);
        // Announce a picture whose last part came in a present. If the player finished it in a popup (`IsShopping`), that popup has announced it.
        else if (!TellOfGoldenFrames(record) && !IsShopping && told is { Picture: { } picture })
            Say(StringDataManager.I.GetString(picture.mainPopupCompletedDescStrID), told.Place);
        foreach (var thing in news)
            if (thing.WasThere) thing.Place.Sequence().AppendWait(UIFairView.TurnSeconds).Append(() => Cheer(thing.Place));
            else Drop(thing.Place);
    }

    static void Say(string text, Node place)
    {
        if (PopupManager.I.GetCurrPopupData()?.Popup is UIFairView view) view.Say(text);
        else UIMsgModeless.Tell(text, place, DirectionFlag.Top, nameof(FairDecoration));
    }

    /// <summary>Mentions golden frames once, as soon as the player can nearly pay for the first one.
    /// Returns false if there is nothing to say.</summary>
    bool TellOfGoldenFrames(PlayerRecord record)
    {
        if (Global.Notes is not { isToldOfGoldenFrames: false } || record.CountGoldenFrames() > 0
            || _frames.Find(static frame => frame.Active) is not { } frame
            || record.GetCoin() < SeasonSales.GetGoldenFramePrice(record) * NearlyEnough) return false;
        Global.ChangeNotes(static notes => notes.isToldOfGoldenFrames = true);
        Say(StringDataManager.I.GetString("gallery.frame_hint"), frame);
        return true;
    }

    /// <summary>Something new at a place of the fair, and the host's words about it. `WasThere`: it was there before and has changed, as by a golden
    /// frame, so it doesn't drop into its place. `Picture`: the picture that is new there; null for other things.</summary>
    sealed record News(Node Place, bool WasThere, string? Words, ContentsEventData? Picture);

    IEnumerable<News> FindNews(PlayerRecord record, PlayerRecord before, KeepsakeKind kind)
    {
        var (old, all) = (FairPlaces.FindAtFair(before, kind), FairPlaces.FindAtFair(record, kind));
        foreach (var (i, place) in GetPlaces(kind).Index())
        {
            if (all[i] is not { } row) continue;
            var (wasThere, isFramed, isMade) = (old.Any(row.IsSameAs), IsNewlyFramed(row, record, before), !SeasonRules.IsFinished(before, row));
            if (wasThere && !isFramed) continue;
            yield return new(place, wasThere || _greatParts.Contains(place),
                row.IsSmall && isMade
                    ? OvernightPresent.GetWords(record, before) ?? StringDataManager.I.GetString($"{row.mainPopupTitleStrID}.praise")
                : isFramed ? UIGoldenFrameButton.GetPraise(turn: 1)
                : isMade && old[i] is not null ? StringDataManager.I.GetString("gallery.can_change") : null,
                !wasThere && row.IsFrameDeal ? row : null);
        }
    }

    IEnumerable<Node> GetPlaces(KeepsakeKind kind) => kind switch
    {
        KeepsakeKind.Picture => _frames,
        KeepsakeKind.Decoration => _decorations.Select(static image => image.Node),
        _ => _smallPlaces.Concat(_greatParts),
    };

    public static bool Shows(ContentsEventData row) => FairPlaces.FindAtFair(Global.Player!.Record, row.Kind).Any(row.IsSameAs);

    /// <summary>Opens the picture at this position. Returns false if there is none.</summary>
    public bool TryOpen(Vector2 position)
    {
        var touched = _frames.FindIndex(frame => frame.Active && frame.Rect!.WorldBox.Contains(position));
        if (touched < 0) return false;
        var picture = FairPlaces.FindAtFair(Global.Player!.Record, KeepsakeKind.Picture)[touched];
        UIGalleryCard.Look(ASeasonEvent.FindGallery().First(season => season.EventData.IsSameAs(picture)));
        return true;
    }
}
