namespace Fernwick;

/// Rises from the board where a move has helped the player's mission on.
public sealed class UIMissionIconMoveEffect : Component
{
    Image _icon = null!;
    Text _countText = null!;

    public void Run(MissionData mission, int count)
    {
        _icon.Picture = mission.GetIcon();
        _countText.Value = $"+{count}";
    }
}
