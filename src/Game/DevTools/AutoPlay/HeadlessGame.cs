namespace Fernwick;

/// <summary>Result of a level. `Coins`: coins for a win, without the level's reward.</summary>
public readonly record struct LevelResult(ResultID Result, int Moves, int Coins);

/// <summary>Plays levels without a screen, one after another, as fast as the machine can. Each thread needs its own `HeadlessGame`.</summary>
public sealed class HeadlessGame : IDisposable
{
    public const string RandomPlayer = "Auto/InGame_RandomTouch", Beginner = "Auto/InGame_Beginner", GreedyPlayer = "Auto/InGame_Greedy",
        LargestGroupPlayer = "Auto/InGame_LargestGroup", TwoMovesPlayer = "Auto/InGame_TwoMoves", ThinkingPlayer = "Auto/InGame_Thinking_1";

    /// <summary>Frames after which a level counts as stuck.</summary>
    const int MostFrames = 1_000_000;
    const float FrameSeconds = 1 / 60f;

    readonly string _player;
    readonly bool _isFast;
    int _frames;

    public World World { get; } = new(0);
    public InGameManager Manager { get; }

    /// <summary>`player`: template of the automatic player. `isFast`: false to let all moves take as long as for a person.</summary>
    public HeadlessGame(string player, bool isFast = true)
    {
        (_player, _isFast) = (player, isFast);
        Manager = OpenBoard(World, hasViews: false);
    }

    /// <summary>Creates the scene of a level in a new world, without any screen over it.</summary>
    public static InGameManager OpenBoard(World world, bool hasViews)
    {
        GameApp.Prepare(world);
        DataManager.Init();
        ConstDataManager.Init();
        var manager = Template.Get("Scenes/InGame").Instantiate(world).Find<InGameManager>()!;
        manager.EnabledView = hasViews;
        return manager;
    }

    /// <summary>Plays a level this number of times on all cores. The number of each game is its seed.</summary>
    public static LevelResult[] PlayAll(InGameLevelData_Editor level, string player, int games, Func<InGameStartInfo>? startInfo = null) =>
        PlayAll(player, games, (game, number) => game.Play(level, (ulong)number, startInfo?.Invoke()));

    /// <summary>Calls `play` this number of times on all cores. Each call gets its number,
    /// and a `HeadlessGame` that no other call uses at the same time.</summary>
    public static T[] PlayAll<T>(string player, int count, Func<HeadlessGame, int, T> play)
    {
        var caller = World.HasCurrent ? World.Current : null;
        var results = new T[count];
        var next = -1;
        Parallel.For(0, Environment.ProcessorCount, _ =>
        {
            using var game = new HeadlessGame(player);
            for (var number = Interlocked.Increment(ref next); number < count; number = Interlocked.Increment(ref next))
                results[number] = play(game, number);
        });
        caller?.Enter();
        return results;
    }

    /// <summary>Plays a level to its end. The same seed gives the same game.</summary>
    public LevelResult Play(InGameLevelData_Editor level, ulong seed, InGameStartInfo? startInfo = null)
    {
        Start(level, seed, startInfo ?? new());
        while (Step()) { }
        return new(Manager.ResultID, Manager.GoalManager.ElapsedMoveCount, Manager.BonusTime.BonusCoin);
    }

    public void Start(InGameLevelData_Editor level, ulong seed, InGameStartInfo startInfo)
    {
        World.Enter();
        (World.Random.State, _frames) = (seed, 0);
        Manager.SetLevelDatas(level);
        (startInfo.autoPlayMode, startInfo.autoPlayCount, startInfo.autoPlayerPath) = (_isFast, 1, _player);
        if (!_isFast && World.Find<AAutoPlayer>() is null) Template.Get(_player).Instantiate(World);
        Manager.StartInGame(startInfo);
    }

    /// <summary>Runs one frame. Returns false once the level has ended.</summary>
    public bool Step()
    {
        if (++_frames > MostFrames) throw new InvalidOperationException($"Level {Manager.StartInfo.fileLevelID} does not end.");
        World.Step(FrameSeconds);
        return Manager.ResultID == ResultID.None;
    }

    public void Dispose() => World.Dispose();
}
