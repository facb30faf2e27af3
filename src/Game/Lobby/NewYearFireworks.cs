namespace Fernwick;

/// <summary>Fireworks behind the fair when the year changes. Most rockets rise around midnight.</summary>
public sealed class NewYearFireworks : Component
{
    /// <summary>Seconds between two rockets. `PauseAtMidnight` is just long enough for each rocket to end before its next turn.</summary>
    const float Pause = 0.9f, PauseAtMidnight = 0.3f;

    /// <summary>Distance from one rocket to the next, as a part of the sky. Rockets that are seen together are never close.</summary>
    static readonly Vector2 _step = new(0.7549f, 0.5698f);

    /// <summary>Rockets of different sizes, used in turn.</summary>
    readonly List<Node> _rockets = [];
    int _next;
    Vector2 _place;

    protected override void OnEnable()
    {
        // By day, light that is added to the bright sky would only be white.
        var glows = !FairSky.IsDay(GameTimeManager.Now);
        foreach (var rocket in _rockets) foreach (var image in rocket.FindAll<Image>(true)) image.Glows = glows;
        StartRoutine(Process());
    }

    /// <summary>Ends all rockets: they would begin anew together when the fair comes back.</summary>
    protected override void OnDisable()
    {
        foreach (var rocket in _rockets) rocket.Active = false;
    }

    IEnumerator<Wait> Process()
    {
        while (true)
        {
            yield return Wait.Seconds(DailyHello.IsNewYearMidnight(GameTimeManager.Now) ? PauseAtMidnight : Pause);
            _place = new((_place.X + _step.X) % 1, (_place.Y + _step.Y) % 1);
            TryRise(Node.Rect!.WorldPoint(_place));
        }
    }

    /// <summary>Lets a rocket burst at this position. Returns false if there are no fireworks now.</summary>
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
