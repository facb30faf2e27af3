namespace Fernwick;

using State = UIMergeCollectionUnit.State;

/// <summary>The book of everything on the current island: what the player has made, what they have seen, and what is still unknown.</summary>
public sealed class UIMergeCollection : APopup
{
    /// <summary>`currentID`: the element or spawner with which the book opens.</summary>
    public sealed record Param(int currentID, bool isSpawner);

    const string Headings = "merge_board_element_info_detail.popup.main.0.0.title_sub.";

    readonly List<UIMergeCollectionMenuIcon> _menuIcons = [];

    /// <summary>Tabs that are copied: `_menuIcon` for each group of things, `_spawnerMenuIcon` for each spawner.</summary>
    Node _menuIcon = null!, _spawnerMenuIcon = null!;
    ScrollView _pages = null!;
    Text _elementNameText = null!, _elementLevelText = null!;
    UIMergeCollectionSection _first = null!, _second = null!, _third = null!, _fourth = null!;

    public override PopupID PopupID => PopupID.MergeCollection;

    static MergeChains Tables => Global.MergeHost.MergeChains;
    static MergeData MergeInfo => Global.MergePlay.MergeInfo;
    static MergeCollectionData Known => MergeInfo.mergeCollectionData;
    static int Episode => MergeInfo.currentEpisodeID;

    protected override void OnUISetInfo()
    {
        if (DataManager.I.GetEpisodeData(Episode) is not { } episode) return;
        _menuIcons.ForEach(static icon => icon.Node.Destroy());
        _menuIcons.Clear();
        foreach (var (group, maxStage) in episode.elementGroupIDs.Zip(episode.elementMaxStages))
            AddMenuIcon(group, FindBuilt(group) ?? LastKnown(group, maxStage), false, () => ShowElements(group, maxStage));
        foreach (var group in episode.spawnerGroupIDs) AddMenuIcon(group, LastSpawner(group), true, () => ShowSpawners(group, 0));
        var param = GetParam() as Param ?? new(0, false);
        var first = param.isSpawner ? MergeIDs.GetGroupID(param.currentID) : GroupOf(param.currentID);
        (_menuIcons.Find(icon => icon.GroupID == first) ?? _menuIcons[0]).OnBtn();
        if (!param.isSpawner) _first.SelectID(param.currentID);
    }

    void AddMenuIcon(int group, int id, bool isSpawner, Action open)
    {
        var node = (isSpawner ? _spawnerMenuIcon : _menuIcon).Copy();
        node.Active = true;
        var icon = node.Require<UIMergeCollectionMenuIcon>();
        icon.SetInfo(group, id, isSpawner, !isSpawner && StateOf(id) == State.Seen, () =>
        {
            foreach (var other in _menuIcons) other.SetCursorActive(other == icon);
            _pages.ScrollTo(Vector2.UnitY, 0);
            open();
        });
        _menuIcons.Add(icon);
    }

    /// <summary>Returns the group of an element. A building or its site belongs to the group of the first thing that the site wants.</summary>
    static int GroupOf(int elementID) =>
        Tables.GetGoals(Episode)
            .Find(goal => goal.lockedGoalElementID == elementID
            || DataManager.I.GetMergeElementData(goal.lockedGoalElementID)?.randomChangeElementIDs.Contains(elementID) is true)?.GetElementGroupID()
        ?? MergeIDs.GetGroupID(elementID);

    /// <summary>Returns the first finished building that belongs to this group of things, or null.</summary>
    static int? FindBuilt(int group)
    {
        foreach (var goal in Tables.GetGoals(Episode))
            if (goal.GetElementGroupID() == group
                && DataManager.I.GetMergeElementData(goal.lockedGoalElementID) is { } site
                && Array.Find(site.randomChangeElementIDs, Known.IsUnlockedElementID) is not 0 and var building)
                return building;
        return null;
    }

    /// <summary>Returns the highest stage that the player has made, else the highest one that they have seen, else the first.</summary>
    static int LastKnown(int group, int maxStage)
    {
        var rows = (Tables.GetCanMergeElementDataListOf(group) ?? []).Take(maxStage).ToList();
        return (rows.FindLast(static row => Known.IsUnlockedElementID(row.ID))
            ?? rows.FindLast(static row => Known.IsDiscoveredElementID(row.ID)) ?? rows.FirstOrDefault())?.ID ?? 0;
    }

    /// <summary>Returns the current stage of the player's spawner, or the first stage if the player has no spawner of this group.</summary>
    static int LastSpawner(int group) =>
        MergeInfo.GetMergeSpawnerUserDataOfGroup(group)?.ID ?? Tables.GetSpawnerDataListOf(group)?[0].ID ?? 0;

    // ---- pages about things: their stages, the buildings that want them, and the spawners that make them

    void ShowElements(int group, int maxStage)
    {
        var rows = (Tables.GetCanMergeElementDataListOf(group) ?? []).Take(maxStage).ToList();
        _elementNameText.Value = StringDataManager.I.GetString($"merge_element.{Episode}.0.name.{group}");
        _elementLevelText.Value = "";
        _first.SetInfo("", rows.ConvertAll(row => new UIMergeCollectionUnit.Info(row.ID, false, StateOf(row.ID), row.Stage_Cooked, ShowStage)));
        _first.SelectID(LastKnown(group, maxStage));

        _second.SetInfo("merge_board.builds", Buildings([group]));

        var spawners = (DataManager.I.GetEpisodeData(Episode)?.spawnerGroupIDs ?? [])
            .Where(spawner => Tables.GetSpawnerDataListOf(spawner)?[0].elementGroupIDArray.Contains(group) is true);
        _third.SetInfo($"{Headings}1", [.. spawners.Select(spawner => new UIMergeCollectionUnit.Info(LastSpawner(spawner), true, State.Made, 0,
            _ => _menuIcons.Find(icon => icon.GroupID == spawner)?.OnBtn()))]);
        _fourth.SetInfo("", []);
    }

    /// <summary>Returns the buildings that want things of these groups.</summary>
    static List<UIMergeCollectionUnit.Info> Buildings(IEnumerable<int> groups) =>
        [.. Tables.GetGoals(Episode).Where(goal => groups.Any(goal.Wants)).Select(static goal => Tables.GetGoalElementID(goal.lockedGoalElementID))
            .Select(static id =>
                new UIMergeCollectionUnit.Info(id, false, MergeInfo.GetMergeBaseElementData(id) is null ? State.Seen : State.Made, 0, null))];

    /// <summary>Returns what the player knows of a thing. The first stage of a group always counts as made,
    /// things on the signs of building sites count as seen.</summary>
    static State StateOf(int elementID) =>
        Known.IsUnlockedElementID(elementID) || DataManager.I.GetMergeElementData(elementID)?.Stage_Cooked == 1 ? State.Made
        : Known.IsDiscoveredElementID(elementID) || MergeRules.CheckConsumable(MergeInfo, elementID) ? State.Seen : State.Unknown;

    void ShowStage(UIMergeCollectionUnit unit)
    {
        _first.Select(unit);
        _elementLevelText.Value = StringDataManager.I.GetString("merge_board.stage", unit.Shown.number,
            StringDataManager.I.GetString($"merge_thing.{unit.Shown.id}"));
    }

    // ---- pages about spawners: their stages, the things that they make, and the buildings that want these

    /// <summary>`stage`: the stage to show, or 0 for the current stage of the player's spawner.</summary>
    void ShowSpawners(int group, int stage)
    {
        var rows = Tables.GetSpawnerDataListOf(group) ?? [];
        var owned = MergeInfo.GetMergeSpawnerUserDataOfGroup(group) is { } own ? rows.FindIndex(row => row.ID == own.ID) + 1 : 0;
        if (stage == 0) stage = owned;
        _elementNameText.Value = StringDataManager.I.GetString($"merge_element.0.0.name.{group}");
        _elementLevelText.Value = StringDataManager.I.GetString(stage == 0 ? "merge_board.stall_waits" : "common.param_Lvl", stage);
        _first.SetInfo("", rows.ConvertAll(row => new UIMergeCollectionUnit.Info(row.ID, true, StateOf(row, owned), row.Stage_Cooked,
            unit => ShowSpawners(group, unit.Shown.number))));
        _first.SelectID(stage == 0 ? 0 : rows[stage - 1].ID);
        _second.SetInfo($"{Headings}2", Products(rows, stage));
        _third.SetInfo($"{Headings}3", Products(rows, stage + 1));
        _fourth.SetInfo("merge_board.builds", Buildings(Tables.GetGroupsOfSpawner(group)));
    }

    /// <summary>Returns what the player knows of a spawner's stage. Stages that the player had on an earlier island count as seen.</summary>
    static State StateOf(MergeSpawnerData row, int owned) =>
        row.Stage_Cooked <= Math.Max(owned, 1) ? State.Made : Known.discoverSpawnerIDList.Contains(row.ID) ? State.Seen
        : DataManager.I.GetUnlockSpawnerEpisodeID(row.GetSpawnerGroupID(), row.Stage_Cooked) > Episode ? State.Locked : State.Unknown;

    /// <summary>Returns the things that this stage makes, with the share of each.
    /// Two stages may make the same things, but in different shares.</summary>
    static List<UIMergeCollectionUnit.Info> Products(List<MergeSpawnerData> rows, int stage)
    {
        if (stage < 1 || stage > rows.Count) return [];
        return [.. DataManager.I.GetElementSharesOfSpawner(rows[stage - 1].ID)
            .Select(static share => new UIMergeCollectionUnit.Info(share.ID, false, State.Made, 0, null, share.Percent))];
    }

    // ---- automatic players

    /// <summary>Index of the tab that an automatic player looks at, drawn at random; -1 before the draw.</summary>
    int _autoPlayRandomPage = -1;
    int _autoPlayCounter;

    protected override bool OnPlayAuto(AutoPlayData autoPlayData)
    {
        if (_autoPlayRandomPage < 0)
        {
            _autoPlayRandomPage = World.Random.Range(0, _menuIcons.Count);
            _menuIcons[_autoPlayRandomPage].OnBtn();
            return true;
        }
        UIMergeCollectionUnit[] units = [.. _first.Units, .. _third.Units.Take(1)];
        if (_autoPlayCounter >= units.Length) return base.OnPlayAuto(autoPlayData);
        units[_autoPlayCounter++].OnBtnAction();
        return true;
    }
}
