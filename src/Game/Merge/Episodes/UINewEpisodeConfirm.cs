namespace Fernwick;

/// <summary>Shows the next island and its new spawners, before the ship leaves.</summary>
public sealed class UINewEpisodeConfirm : APopup
{
    Text _islandTitle = null!, _episodeText = null!;
    UIMergeIsland _island = null!;
    readonly List<UINewSpawner> _newSpawners = [];

    public override PopupID PopupID => PopupID.NewEpisodeConfirm;

    protected override void OnUISetInfo()
    {
        var current = Global.Player!.FarthestEpisodeID;
        var next = current + 1;
        _islandTitle.Value = StringDataManager.I.GetString($"episode_roadmap.page.main.{next}.0.title.island_name");
        _episodeText.Value = StringDataManager.I.GetString("common.episode_param", next);
        _island.SetInfo(next, false);
        var groups = DataManager.I.GetEpisodeData(next)?.spawnerGroupIDs.Except(DataManager.I.GetEpisodeData(current)?.spawnerGroupIDs ?? [])
            .ToArray() ?? [];
        for (var i = 0; i < _newSpawners.Count; i++)
        {
            _newSpawners[i].Node.Active = i < groups.Length;
            if (i < groups.Length) _newSpawners[i].SetInfo(groups[i]);
        }
    }

    void OnBtnGo()
    {
        Pop();
        Global.MergePlay.GetNewMergeEpisode();
    }

    protected override bool OnPlayAuto(AutoPlayData autoPlayData)
    {
        OnBtnGo();
        return true;
    }
}

public sealed class UINewSpawner : Component
{
    UIMergeElementIcon _icon = null!;
    Text _name = null!;
    Node _ribbon = null!;

    public void SetInfo(int spawnerGroupID)
    {
        _icon.SetSpawner(DataManager.I.GetSortedMergeSpawnerDataList(spawnerGroupID)[0].ID);
        _ribbon.Active = !Global.MergePlay.HasMetSpawner(spawnerGroupID);
        _name.Value = StringDataManager.I.GetString($"merge_element.0.0.name.{spawnerGroupID}");
    }
}
