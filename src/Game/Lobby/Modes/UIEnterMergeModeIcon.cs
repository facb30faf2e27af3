namespace Fernwick;

/// The way to the merge board. Before it is open it says when it will be.
public sealed class UIEnterMergeModeIcon : Component
{
    Node _lock = null!, _bubble = null!, _giftRow = null!, _energyRow = null!, _moreEnergyRow = null!, _buildingRow = null!;
    Image _picture = null!;
    UIMergeElementIcon _gift = null!;
    Text _name = null!, _energyText = null!, _moreEnergyText = null!, _buildingText = null!;
    UIIslandEnergy _energy = null!;

    public AUILobbyItem Energy => _energy;

    public void UpdateInfo()
    {
        var isOpen = Global.Player?.IsOpenContents(ContentsOpenType.Merge) is true;
        var isBuilt = isOpen && Global.Player!.HasBuiltAllIslands;
        _lock.Active = !isOpen;
        // Nobody is called to build where all is built.
        _energy.Node.Active = isOpen;
        _name.Key = isBuilt ? "merge_board.islands" : "merge_board.build";
        _picture.Picture = Picture.Get(isOpen ? UINewEpisode.PictureOf(Global.Player!.MergeData!.currentEpisodeID) : "icons/merge_board");
    }

    /// Energy that came back flies to the counter.
    public Wait BringBack(int energy) => _energy.Expect(energy).Fly(_bubble.WorldPosition);

    /// In a bubble: what waits at the island, or 0, how much energy has come back, and the building that is nearest, if there is one to name. With
    /// nothing of that, there is energy to build.
    public void Tell(int giftID, int energy, string? building)
    {
        // There is room for two of them.
        (_giftRow.Active, _energyRow.Active, _moreEnergyRow.Active, _buildingRow.Active) =
            (giftID != 0, giftID == 0 && (energy > 0 || building is null), giftID != 0 && energy > 0 && building is null, building is not null);
        if (giftID != 0) _gift.SetInfo(giftID);
        _energyText.Value = StringDataManager.I.GetString(energy > 0 ? "merge_board.energy_back" : "merge_board.energy_plenty", energy);
        _moreEnergyText.Value = $"+{energy}";
        _buildingText.Value = building ?? "";
        _bubble.Active = true;
    }

    /// Beside its name there is room between the buttons above and below.
    public void ShowModeless() =>
        UIMsgModeless.Show(StringDataManager.I.GetString("common.unlocks_at_level", DataManager.I.GetContentsOpenLevel(ContentsOpenType.Merge)),
            _name.Node, DirectionFlag.Left, "UIEnterMergeModeIcon.ShowModeless");
}
