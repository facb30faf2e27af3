namespace Fernwick;

/// <summary>An island that the player can build again, in the light that it gets then.</summary>
public sealed class UIIslandOffer : Component
{
    Image _island = null!;
    Node _chosen = null!;
    int _episodeID;
    Action<int>? _onChosen;

    public void SetInfo(int episodeID, Action<int> onChosen)
    {
        (_episodeID, _onChosen) = (episodeID, onChosen);
        _island.Picture = Picture.Get(IslandLight.OfNext(Global.Player!.Record, episodeID).MapOf(DataManager.I.GetEpisodeData(episodeID)!));
    }

    public void ShowChosen(int episodeID) => _chosen.Active = episodeID == _episodeID;

    void OnBtnChoose() => _onChosen?.Invoke(_episodeID);
}
