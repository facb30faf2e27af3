namespace Fernwick;

/// Fireworks rise behind the fair when the year changes, all over the sky, and fill it around midnight.
public sealed class NewYearFireworks : Component
{
    /// Before each of them. Those of midnight are over just before their turn comes again.
    const float Pause = 0.9f, PauseAtMidnight = 0.3f;

    /// From one to the next, as a part of the sky: no two that are seen together are close.
    static readonly Vector2 step = new(0.7549f, 0.5698f);

    /// They take turns, larger and smaller ones.
    readonly List<Node> _rockets = [];
    int _next;
    Vector2 _place;

    protected override void OnEnable() => StartRoutine(Process());

    IEnumerator<Wait> Process()
    {
        while (true)
        {
            yield return Wait.Seconds(DailyHello.IsNewYearMidnight(GameTimeManager.Now) ? PauseAtMidnight : Pause);
            _place = new((_place.X + step.X) % 1, (_place.Y + step.Y) % 1);
            TryRise(Node.Rect!.WorldPoint(_place));
        }
    }

    /// It bursts there.
    public bool TryRise(Vector2 position)
    {
        var rocket = _rockets[_next];
        _next = (_next + 1) % _rockets.Count;
        rocket.Active = false;
        if (!DailyHello.HasFireworks(GameTimeManager.Now)) return false;
        rocket.WorldPosition = position;
        return rocket.Active = true;
    }
}
