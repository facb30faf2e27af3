namespace Fernwick;

/// <summary>A list of all islands in place of the spawners, for a player who has built every one. A touch opens an island.</summary>
public sealed class UIBuiltIslands : AUIScrollList<UIBuiltIsland, int>
{
    public void Show() => MakeList(Enumerable.Range(1, Episodes.GetLastEpisodeID()));
}

public sealed class UIBuiltIsland : AUIScrollListUnit<int>
{
    Image _island = null!;
    UIIslandStars _stars = null!;
    int _episodeID;

    protected override void OnSetInfo(int episodeID)
    {
        _episodeID = episodeID;
        _island.Picture = Picture.Get(UINewEpisode.PictureOf(episodeID));
        _stars.SetInfo(episodeID);
    }

    void OnBtnLook() => PopupManager.I.Push(PopupID.EpisodeIslandView, _episodeID);
}
