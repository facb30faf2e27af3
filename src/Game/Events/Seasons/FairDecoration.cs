namespace Fernwick;

/// The first decorations that the player has finished, or those chosen in the gallery, stand on both sides of the gate. Such pictures hang on the
/// big tent above them, and small things have a garden before the fair.
public sealed class FairDecoration : AFairKeepsake
{
    /// Told of golden frames is who has so much of the price of the first.
    const float NearlyEnough = 0.8f;

    /// Where things for the fair are bought or finished.
    static readonly PopupID[] counters = [PopupID.Shop, PopupID.Gallery, PopupID.SeasonPackage];

    readonly List<Node> _frames = [], _goldenFrames = [];
    readonly List<Image> _pictures = [], _decorations = [], _smallThings = [];
    Node _garden = null!;

    protected override void Show(PlayerRecord record)
    {
        ShowThings(_decorations, SeasonRules.FindAtFair(record, KeepsakeKind.Decoration));
        ShowThings(_smallThings, SeasonRules.FindAtFair(record, KeepsakeKind.Small));
        _garden.Active = _smallThings.Exists(static thing => thing.Node.Active);
        var pictures = SeasonRules.FindAtFair(record, KeepsakeKind.Picture);
        for (var i = 0; i < _frames.Count; i++)
        {
            Show(_frames[i], _pictures[i], pictures[i]?.GetPicture("picture"));
            _goldenFrames[i].Active = pictures[i] is { } row && record.HasGoldenFrame(row);
        }
    }

    static void ShowThings(List<Image> places, ContentsEventData?[] things)
    {
        foreach (var (place, thing) in places.Zip(things)) Show(place.Node, place, thing?.AtFair);
    }

    protected override bool IsShopping => counters.Any(PopupManager.I.Contains);

    protected override bool MayComeForward =>
        PopupManager.I.GetCurrPopupData() is { Popup.TakesTouches: true } top && counters.Contains(top.PopupID);

    /// What the player only puts up once more can wait.
    protected override bool HasNews(PlayerRecord record, PlayerRecord before) =>
        Enum.GetValues<KeepsakeKind>().SelectMany(kind => SeasonRules.FindAtFair(record, kind)).OfType<ContentsEventData>()
            .Any(row => !SeasonRules.IsFinished(before, row) || IsNewlyFramed(row, record, before));

    static bool IsNewlyFramed(ContentsEventData row, PlayerRecord record, PlayerRecord before) =>
        record.HasGoldenFrame(row) && !before.HasGoldenFrame(row);

    protected override void Welcome(PlayerRecord record, PlayerRecord before)
    {
        var taken = Welcome(record, before, KeepsakeKind.Decoration, [.. _decorations.Select(static image => image.Node)]);
        taken = Welcome(record, before, KeepsakeKind.Picture, _frames) ?? taken;
        Welcome(record, before, KeepsakeKind.Small, [.. _smallThings.Select(static image => image.Node)]);
        var bought = SeasonRules.FindAtFair(record, KeepsakeKind.Small)
            .FirstOrDefault(row => row is not null && !SeasonRules.IsFinished(before, row));
        var framed = Array.FindIndex(SeasonRules.FindAtFair(record, KeepsakeKind.Picture),
            row => row is not null && IsNewlyFramed(row, record, before));
        if (bought is not null) Say(StringDataManager.I.GetString($"{bought.mainPopupTitleStrID}.praise"), _garden, isBelow: false);
        else if (framed >= 0) Say(UIGoldenFrameButton.GetPraise(turn: 1), _frames[framed]);
        else if (taken is not null) Say(StringDataManager.I.GetString("gallery.can_change"), taken);
        else TellOfGoldenFrames(record);
    }

    static void Say(string text, Node place, bool isBelow = true)
    {
        if (PopupManager.I.GetCurrPopupData()?.Popup is UIFairView view) view.Say(text, isBelow);
        else UIMsgModeless.Tell(text, place, DirectionFlag.Top, nameof(FairDecoration));
    }

    /// Once, when the first one is nearly in reach.
    void TellOfGoldenFrames(PlayerRecord record)
    {
        if (Global.Notes is not { isToldOfGoldenFrames: false } || record.CountGoldenFrames() > 0
            || _frames.Find(static frame => frame.Active) is not { } frame
            || record.GetCoin() < SeasonRules.GetGoldenFramePrice(record) * NearlyEnough) return;
        Global.ChangeNotes(static notes => notes.isToldOfGoldenFrames = true);
        Say(StringDataManager.I.GetString("gallery.frame_hint"), frame);
    }

    /// Where something finished has taken the place of another that the player hasn't put away.
    Node? Welcome(PlayerRecord record, PlayerRecord before, KeepsakeKind kind, List<Node> places)
    {
        var (old, all, taken) = (SeasonRules.FindAtFair(before, kind), SeasonRules.FindAtFair(record, kind), (Node?)null);
        foreach (var (i, place) in places.Index())
        {
            if (all[i] is not { } row) continue;
            var (hung, isFramed) = (old.Any(row.IsSameAs), IsNewlyFramed(row, record, before));
            if (hung && !isFramed) continue;
            if (hung) Cheer(place);
            else Drop(place);
            if (!hung && old[i] is not null && (isFramed || !SeasonRules.IsFinished(before, row))) taken = place;
        }
        return taken;
    }

    public static bool Shows(ContentsEventData row) => SeasonRules.FindAtFair(Global.Player!.Record, row.Kind).Any(row.IsSameAs);

    /// Whoever touches a picture sees it large.
    public bool TryOpen(Vector2 position)
    {
        var touched = _frames.FindIndex(frame => frame.Active && frame.Rect!.WorldBox.Contains(position));
        if (touched < 0) return false;
        var picture = SeasonRules.FindAtFair(Global.Player!.Record, KeepsakeKind.Picture)[touched];
        UIGalleryCard.Look(ASeasonEvent.FindGallery().First(season => season.EventData.IsSameAs(picture)));
        return true;
    }
}
