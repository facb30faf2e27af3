namespace Fernwick;

/// The decorations that the player has finished last, or chosen in the gallery, stand on both sides of the gate. Above them hang such pictures. The
/// latest ones are on the left.
public sealed class FairDecoration : AFairKeepsake
{
    const int Sides = 2;

    readonly List<Node> _frames = [];
    readonly List<Image> _pictures = [], _decorations = [];

    protected override void Show(PlayerRecord record)
    {
        var (decorations, pictures) = (FindShown(record, isDecoration: true), FindShown(record, isDecoration: false));
        for (var i = 0; i < Sides; i++)
        {
            Show(_decorations[i].Node, _decorations[i], decorations.ElementAtOrDefault(i)?.Icon);
            Show(_frames[i], _pictures[i], pictures.ElementAtOrDefault(i)?.GetPicture("picture"));
        }
    }

    /// In whichever year it was finished.
    static List<ContentsEventData> FindShown(PlayerRecord record, bool isDecoration) =>
        [.. (record.seasonCollectionDataList ?? []).FindAll(kept => IsWhole(kept, isDecoration))
            .Select(static kept => DataManager.I.GetContentsEventData(kept.ID)!).Reverse()
            .DistinctBy(static row => row.folder).Take(Sides)];

    public static bool Shows(ContentsEventData row) =>
        FindShown(Global.Player!.Record, row.IsDecoration).Exists(shown => shown.folder == row.folder);

    /// A decoration that has come back is whole again with its last part.
    static bool IsWhole(SeasonCollectionData kept, bool isDecoration) =>
        DataManager.I.GetContentsEventData(kept.ID) is { } row && row.IsDecoration == isDecoration
            && (isDecoration ? kept.frameOrderList.Contains(new SeasonDecoration(row).StepCount) : new SeasonPicture(row).IsCollected);

    /// Whoever touches a picture sees it large, and behind it all of them.
    public bool TryOpen(Vector2 position)
    {
        var touched = _frames.FindIndex(frame => frame.Active && frame.Rect!.WorldBox.Contains(position));
        if (touched < 0) return false;
        var folder = FindShown(Global.Player!.Record, isDecoration: false)[touched].folder;
        UIGallery.Open(ASeasonEvent.FindGallery().Find(season => season.EventData.folder == folder));
        return true;
    }
}
