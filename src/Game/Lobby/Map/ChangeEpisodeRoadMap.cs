namespace Fernwick;

/// <summary>A step of lessons: moves the map to an island. The ID 0 stands for the player's own island.</summary>
public sealed class ChangeEpisodeRoadMap : ATreeTask
{
    SharedTaggedTransform? _taggedMapPanelTransform = null;
    SharedValue<int> _episodeID = 0;

    protected override void OnStart()
    {
        var map = _taggedMapPanelTransform is { } tagged
            ? tagged.GetTransform(Tree)?.Get<UILobbyMapPanel>() : World.Root.Find<UILobbyMapPanel>(false);
        map?.LookAt(_episodeID.Get(Tree) is not 0 and var ID ? ID : Global.Player?.MergeData?.currentEpisodeID ?? 1);
    }
}
