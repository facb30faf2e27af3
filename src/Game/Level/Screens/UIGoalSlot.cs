namespace Fernwick;

/// A goal and its count.
public sealed class UIGoalSlot : Component
{
    Image _icon = null!;
    Text _countText = null!;

    public void SetInfo(int goalID, int count)
    {
        _icon.Picture = ElementResManager.GetElementResource(goalID)?.GetFlyingGoalIcon();
        _countText.SetNumber(count);
        _countText.Node.Active = count > 0;
    }
}
