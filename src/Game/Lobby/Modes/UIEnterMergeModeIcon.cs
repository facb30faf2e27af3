namespace Fernwick;

/// <summary>The button to the merge board. Before the board is open, it says at which level that will be.</summary>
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
        // Once all islands are built, the button no longer says "build".
        _energy.Node.Active = isOpen;
        _name.Key = isBuilt ? "merge_board.islands" : "merge_board.build";
        _picture.Picture = Picture.Get(isOpen ? UINewEpisode.PictureOf(Global.Player!.MergeData!.currentEpisodeID) : "icons/merge_board");
    }

    /// <summary>Lets energy that has come back fly to the counter.</summary>
    public Wait BringBack(int energy) => _energy.Expect(energy).Fly(_bubble.WorldPosition);

    /// <summary>Shows a bubble with the gift that waits at the island (0 for none), the energy that has come back, and the building that is nearest
    /// to its end (null for none). Without any of them it says that there is energy to build.</summary>
    public void Tell(int giftID, int energy, string? building)
    {
        // The bubble has room for two rows.
        (_giftRow.Active, _energyRow.Active, _moreEnergyRow.Active, _buildingRow.Active) =
            (giftID != 0, giftID == 0 && (energy > 0 || building is null), giftID != 0 && energy > 0 && building is null, building is not null);
        if (giftID != 0) _gift.SetInfo(giftID);
        _energyText.Value = StringDataManager.I.GetString(energy > 0 ? "merge_board.energy_back" : "merge_board.energy_plenty", energy);
        _moreEnergyText.Value = $"+{energy}";
        _buildingText.Value = building ?? "";
        _bubble.Active = true;
    }

    /// <summary>Says at which level the board opens, beside the name: there it covers no other button.</summary>
    public void ShowModeless() =>
        UIMsgModeless.Show(StringDataManager.I.GetString("common.unlocks_at_level", DataManager.I.GetContentsOpenLevel(ContentsOpenType.Merge)),
            _name.Node, DirectionFlag.Left, "UIEnterMergeModeIcon.ShowModeless");
}
