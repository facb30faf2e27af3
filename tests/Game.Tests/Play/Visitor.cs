using Fernwick;

namespace Game.Tests;

/// A player of the whole game, by touching what is there.
/// Unless a test says otherwise, it is a day on which the fair is as always: no event begins, no season.
class Visitor : HeadlessVisit
{
    static readonly ContentsOpenType[] showing =
    [
        ContentsOpenType.DailyBonus, ContentsOpenType.SingleQuest, ContentsOpenType.BasicMission, ContentsOpenType.Bingo, ContentsOpenType.NeverEndingParade, ContentsOpenType.GrandCarnival,
        ContentsOpenType.SeasonPackage, ContentsOpenType.SeasonEvent1, ContentsOpenType.SeasonEvent2, ContentsOpenType.SeasonEvent3, ContentsOpenType.LobbyDealPackage, ContentsOpenType.StepUpPackage,
        ContentsOpenType.ForestLeague, ContentsOpenType.PonyRace, ContentsOpenType.AllStarArena,
    ];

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

    /// Plays on from another level. Of the contents that show themselves in the fair only these are open then; all, if none is named.
    public void GoTo(int level, params ContentsOpenType[] contents)
    {
        if (contents.Length > 0) CloseAllBut(contents);
        base.GoTo(level);
    }

    static void CloseAllBut(ContentsOpenType[] contents)
    {
        var rows = DataManager.I.GetDatas<ContentsOpenData>(DataManager.Key.ContentsOpenData);
        DataManager.I.SetTable(DataManager.Key.ContentsOpenData, [.. rows.Select(row => !showing.Contains(row.contentsOpenType) || contents.Contains(row.contentsOpenType) ? row
            : new() { ID = row.ID, contentsOpenType = row.contentsOpenType, openLevel = 1_000_000 })]);
    }

    public void StartLevel(int level)
    {
        GoTo(level);
        StartLevel();
    }
}
