namespace Fernwick;

/// The way to the merge board. Before it is open it says when it will be.
public sealed class UIEnterMergeModeIcon : Component
{
    Node _lock = null!, _bubble = null!;
    Text _bubbleText = null!;
    UIIslandEnergy _energy = null!;

    public AUILobbyItem Energy => _energy;

    public void UpdateInfo()
    {
        var isOpen = Global.Player?.IsOpenContents(ContentsOpenType.Merge) is true;
        _lock.Active = !isOpen;
        _energy.Node.Active = isOpen;
    }

    /// So much energy has come back: it flies to the counter out of a bubble, which stays until the next touch.
    public Wait Welcome(int energy)
    {
        _bubbleText.Value = StringDataManager.I.GetString("merge_board.energy_back", energy);
        _bubble.Active = true;
        return _energy.Expect(energy).Fly(_bubble.WorldPosition);
    }

    protected override void OnUpdate()
    {
        if (_bubble.Active && World.Input.WentDown && !UIManager.IsDimmerEnabled()) _bubble.Active = false;
    }

    public void ShowModeless() =>
        UIMsgModeless.Show(StringDataManager.I.GetString("common.unlocks_at_level", DataManager.I.GetContentsOpenLevel(ContentsOpenType.Merge)), Node,
            DirectionFlag.Top, "UIEnterMergeModeIcon.ShowModeless");
}
