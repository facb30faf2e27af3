using Fernwick;

namespace Game.Tests;

public class WildTouchTests
{
    /// <summary>Seconds that anything may keep the player waiting.</summary>
    const float LongestWait = 40;

    /// <summary>Someone hits the screen anywhere, drags, and presses the back key, in every part of the game.</summary>
    [Theory]
    [InlineData(1, 1)]
    [InlineData(2, 12)]
    [InlineData(3, 40)]
    public void The_game_never_gets_stuck_under_random_touches(ulong seed, int level)
    {
        using var visitor = new Visitor(seed: seed) { HasLessons = true };
        visitor.Enter();
        visitor.GoTo(level);
        var random = new Random((int)seed);
        var (waited, played) = (0f, 0f);
        var seen = new HashSet<string>();
        while (played < 120 * Malice.Times(1))
        {
            var point = new Vector2(random.NextSingle(), random.NextSingle()) * visitor.World.Screen.Size;
            if (random.Next(3) == 0 && visitor.AnyButton(random) is { } button) point = button;
            visitor.World.Input.PressPointer(point);
            visitor.Wait(random.NextSingle() * 0.1f);
            if (random.Next(6) == 0)
                visitor.World.Input.MovePointer(new Vector2(random.NextSingle(), random.NextSingle()) * visitor.World.Screen.Size);
            visitor.Wait(0.02f);
            visitor.World.Input.ReleasePointer(visitor.World.Input.PointerPosition);
            if (random.Next(25) == 0) visitor.World.Input.PressKey(Key.Escape);
            // Contests ask for a name, and don't go on without one.
            if (random.Next(25) == 0) visitor.World.Input.Type("Clover");
            var pause = random.NextSingle() * 0.6f;
            visitor.Wait(pause);
            played += pause + 0.1f;

            seen.Add($"{Visitor.Page} {Visitor.Popup}");
            waited = UIManager.IsDimmerEnabled() ? waited + pause + 0.1f : 0;
            // The cloud takes its own time, however fast the game runs.
            if (waited > 0) Thread.Sleep(10);
            Assert.True(waited < LongestWait,
                $"{Visitor.Page} {Visitor.Popup} is held by {TopDimmer.I?.GetDimmerListFormattedString()} after {played} s.");
        }
        Assert.Empty(visitor.Errors);
        Assert.True(seen.Count > 3, string.Join(", ", seen));
    }
}
