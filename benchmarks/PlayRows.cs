using Fernwick;

/// <summary>Memory that the game takes while somebody plays, and while nobody does.</summary>
static class PlayRows
{
    const int Frames = 600;

    public static void Run(Bench bench)
    {
        const string Level = "level at rest: memory a frame", Fair = "fair at rest: memory a frame",
            Collections = "level in play: collections of older memory", Growth = "an hour of play: memory that stays";
        const string Lawn = "merge board at rest: memory a frame";
        if (!bench.Wants(Lawn) && !bench.Wants(Level) && !bench.Wants(Fair) && !bench.Wants(Collections) && !bench.Wants(Growth)) return;
        using var game = new OpenGame();

        game.Play(60);
        bench.AtMost(Level, 0, BytesAFrame(game), "B");

        GC.Collect();
        var before = GC.CollectionCount(1);
        game.Play(30);
        bench.AtMost(Collections, 0, GC.CollectionCount(1) - before, "");

        // Play long enough to fill all pools, also for rare cases such as thirty bombs at once.
        game.Play(1500);
        var kept = GC.GetTotalMemory(forceFullCollection: true);
        game.Play(1500);
        bench.AtMost(Growth, 0.5, (GC.GetTotalMemory(forceFullCollection: true) - kept) / 1e6, "MB");

        game.GoToFair(30);
        bench.AtMost(Fair, 0, BytesAFrame(game), "B");
        MergeManager.I.CameraManager.SetCameraSizeWithoutTween(true);
        MergeManager.I.EnableMergeInputController(true);
        bench.AtMost(Lawn, 0, BytesAFrame(game), "B");
    }

    /// <summary>Returns the bytes that each frame allocates, once nothing moves any more. `Garbage` measures three rounds and takes the least,
    /// because a video for the shop may arrive in one of them.</summary>
    static double BytesAFrame(OpenGame game)
    {
        game.Wait(8);
        return Garbage.Of(() =>
        {
            for (var i = 0; i < Frames; i++) game.Step();
        }) / (double)Frames;
    }
}
