namespace Fernwick;

/// <summary>Opens if all places at the fair are taken: the player chooses what makes room.</summary>
public sealed class UIGalleryPlaces : APopup
{
    sealed record Param(ASeasonEvent Season, Action OnDone);

    readonly List<Node> _places = [];
    readonly List<UIGalleryPicture> _pictures = [];
    readonly List<Text> _nameTexts = [];
    Text _newText = null!;
    ContentsEventData?[] _shown = [];

    public override PopupID PopupID => PopupID.GalleryPlaces;

    /// <summary>Puts a finished thing up at the fair: at once if a place is free, else in the place that the player chooses.</summary>
    public static void PutUp(ASeasonEvent season, Action onDone)
    {
        if (FindShown(season).Contains(null)) PutUp(season, 0, onDone);
        else PopupManager.I.Push(PopupID.GalleryPlaces, new Param(season, onDone), hidePrev: false);
    }

    static ContentsEventData?[] FindShown(ASeasonEvent season) =>
        FairPlaces.FindAtFair(Global.Player!.Record, season.EventData.Kind);

    static void PutUp(ASeasonEvent season, int insteadOfID, Action onDone) =>
        ProtocolManager.I.Ask<ASeasonProtocol.ResponseParam>(ProtocolID.PutUpContentEvent,
            new Protocol_PutUpContentEvent.RequestParam { seasonID = season.ID, startTicks = season.StartTicks, insteadOfID = insteadOfID },
            _ =>
            {
                World.Current.Sounds.Play("sfx_common_complete");
                onDone();
            });

    protected override void OnUISetInfo()
    {
        var season = ((Param)GetParam()!).Season;
        _newText.Value = StringDataManager.I.GetString("gallery.for_fair", StringDataManager.I.GetString(season.EventData.mainPopupTitleStrID));
        _shown = FindShown(season);
        for (var i = 0; i < _places.Count; i++) _places[i].Active = i < _shown.Length;
        foreach (var (place, row) in _shown.Index())
        {
            _pictures[place].Show(ASeasonEvent.Make(row!));
            _nameTexts[place].Key = row!.mainPopupTitleStrID;
        }
    }

    void OnBtn(int place)
    {
        var (season, onDone) = (Param)GetParam()!;
        Pop();
        PutUp(season, _shown[place]!.ID, onDone);
    }
}
