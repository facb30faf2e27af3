using Fernwick;

namespace Game.Tests;

/// A player of the whole game, by touching what is there.
/// Unless a test says otherwise, it is a day on which the fair is as always: no event begins, no season.
class Visitor : HeadlessVisit
{
    readonly Errors errors = new();

    /// Everything that the game has complained about.
    public List<string> Errors => errors.Messages;

    /// A folder keeps the player for the next visit.
    public Visitor(string folder = "", ulong seed = 1, string scene = "", TimeProvider? clock = null)
        : base(new(folder), clock ?? new MovedClock(new(2027, 2, 3, 12, 0, 0)), seed)
    {
        if (scene != "") World.Scenes.Load(scene);
    }

    public override void Dispose()
    {
        var store = World.Find<KeyValueStore>();
        base.Dispose();
        store?.Dispose();
        errors.Dispose();
    }

    protected override InvalidOperationException Stuck() => new($"{base.Stuck().Message} {string.Join('\n', Errors)}");

    /// Where one of the buttons lies that can be seen.
    public Vector2? AnyButton(Random random) => World.Root.FindAll<UIButton>() is { Count: > 0 } buttons ? buttons[random.Next(buttons.Count)].Node.Rect?.WorldBox.Center : null;

    public void StartLevel(int level)
    {
        GoTo(level);
        StartLevel();
    }
}
