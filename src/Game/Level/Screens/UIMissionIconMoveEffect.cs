namespace Fernwick;

/// <summary>Rises from the board where a move has brought the player's mission forward.</summary>
public sealed class UIMissionIconMoveEffect : Component
{
    /// <summary>Seconds during which further progress is added to the number on this effect, instead of showing many small numbers.</summary>
    const double SecondsToCount = 0.3;

    Image _icon = null!;
    Text _countText = null!;
    int _count;
    double _start;

    public bool IsCounting => World.Clock.Now - _start < SecondsToCount;

    /// <summary>Shows the effect at this place, but never beyond the edge of the screen.</summary>
    public void Run(MissionData mission, Vector2 place)
    {
        Node.WorldPosition = place;
        var room = (UIManager.I.ScreenWidth - Node.Rect!.Size.X) / 2;
        Node.Position = Node.Position with { X = Math.Clamp(Node.Position.X, -room, room) };
        _icon.Picture = mission.GetIcon();
        _start = World.Clock.Now;
    }

    public void Add(int count) => _countText.Value = $"+{_count += count}";
}
