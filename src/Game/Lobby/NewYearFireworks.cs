namespace Fernwick;

/// Now and then some fireworks rise behind the fair when the year changes.
public sealed class NewYearFireworks : Component
{
    /// Before each of them, and after the last one.
    const float Pause = 1.4f, Rest = 7;

    readonly List<Node> _rockets = [];

    protected override void OnEnable() => StartRoutine(Process());

    IEnumerator<Wait> Process()
    {
        while (true)
        {
            foreach (var rocket in _rockets)
            {
                yield return Wait.Seconds(Pause);
                rocket.Active = false;
                rocket.Active = DailyHello.HasFireworks(GameTimeManager.Now);
            }
            yield return Wait.Seconds(Rest);
        }
    }
}
