namespace Fernwick;

/// Now and then some fireworks rise behind the fair, from New Year's Eve until the next night.
public sealed class NewYearFireworks : Component
{
    const int FirstHour = 18;

    /// Before each of them, and after the last one.
    const float Pause = 1.4f, Rest = 7;

    readonly List<Node> _rockets = [];

    /// By the player's clock.
    public static bool IsTime(DateTime now) => now is { Month: 12, Day: 31, Hour: >= FirstHour } or { Month: 1, Day: 1 };

    protected override void OnEnable() => StartRoutine(Process());

    IEnumerator<Wait> Process()
    {
        while (true)
        {
            foreach (var rocket in _rockets)
            {
                yield return Wait.Seconds(Pause);
                rocket.Active = false;
                rocket.Active = IsTime(GameTimeManager.Now);
            }
            yield return Wait.Seconds(Rest);
        }
    }
}
