namespace Fernwick;

/// The first decorations that the player has finished, or those chosen in the gallery, stand on both sides of the gate. Such pictures hang on the
/// big tent above them.
public sealed class FairDecoration : AFairKeepsake
{
    /// Told of golden frames is who has so much of the price of the first.
    const float NearlyEnough = 0.8f;

    /// Where things for the fair are bought or finished.
    static readonly PopupID[] counters = [PopupID.Shop, PopupID.Gallery, PopupID.SeasonPackage];

    readonly List<Node> _frames = [], _goldenFrames = [];
    readonly List<Image> _pictures = [], _decorations = [];

    protected override void Show(PlayerRecord record)
    {
        var (decorations, pictures) = (SeasonRules.FindAtFair(record, isDecoration: true), SeasonRules.FindAtFair(record, isDecoration: false));
        for (var i = 0; i < _decorations.Count; i++) Show(_decorations[i].Node, _decorations[i], decorations[i]?.AtFair);
        for (var i = 0; i < _frames.Count; i++)
        {
            Show(_frames[i], _pictures[i], pictures[i]?.GetPicture("picture"));
            _goldenFrames[i].Active = pictures[i] is { } row && record.HasGoldenFrame(row);
        }
    }

    protected override bool IsShopping => counters.Any(PopupManager.I.Contains);

    protected override bool MayComeForward =>
        PopupManager.I.GetCurrPopupData() is { Popup.TakesTouches: true } top && counters.Contains(top.PopupID);

    /// What the player only puts up once more can wait.
    protected override bool HasNews(PlayerRecord record, PlayerRecord before) =>
        new[] { true, false }.SelectMany(isDecoration => SeasonRules.FindAtFair(record, isDecoration)).OfType<ContentsEventData>()
            .Any(row => !SeasonRules.IsFinished(before, row) || IsNewlyFramed(row, record, before));

    static bool IsNewlyFramed(ContentsEventData row, PlayerRecord record, PlayerRecord before) =>
        record.HasGoldenFrame(row) && !before.HasGoldenFrame(row);

    protected override void Welcome(PlayerRecord record, PlayerRecord before)
    {
        var taken = Welcome(record, before, isDecoration: true, [.. _decorations.Select(static image => image.Node)]);
        taken = Welcome(record, before, isDecoration: false, _frames) ?? taken;
        var framed = Array.FindIndex(SeasonRules.FindAtFair(record, isDecoration: false),
            row => row is not null && IsNewlyFramed(row, record, before));
        if (framed >= 0) Say(UIGoldenFrameButton.GetPraise(turn: 1), _frames[framed]);
        else if (taken is not null) Say(StringDataManager.I.GetString("gallery.can_change"), taken);
        else TellOfGoldenFrames(record);
    }

    static void Say(string text, Node place)
    {
        if (PopupManager.I.GetCurrPopupData()?.Popup is UIFairView view) view.Say(text);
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
    Node? Welcome(PlayerRecord record, PlayerRecord before, bool isDecoration, List<Node> places)
    {
        var (old, all, taken) = (SeasonRules.FindAtFair(before, isDecoration), SeasonRules.FindAtFair(record, isDecoration), (Node?)null);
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

    public static bool Shows(ContentsEventData row) => SeasonRules.FindAtFair(Global.Player!.Record, row.IsDecoration).Any(row.IsSameAs);

    /// Whoever touches a picture sees it large.
    public bool TryOpen(Vector2 position)
    {
        var touched = _frames.FindIndex(frame => frame.Active && frame.Rect!.WorldBox.Contains(position));
        if (touched < 0) return false;
        var picture = SeasonRules.FindAtFair(Global.Player!.Record, isDecoration: false)[touched];
        UIGalleryCard.Look(ASeasonEvent.FindGallery().First(season => season.EventData.IsSameAs(picture)));
        return true;
    }
}
