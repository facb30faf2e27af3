using System.Globalization;
using Fernwick;

namespace Game.Tests;

public sealed class LocalNotificationTests : IDisposable
{
    static readonly TimeZoneInfo berlin = TimeZoneInfo.FindSystemTimeZoneById("Europe/Berlin");

    readonly RuleWorld world = new RuleWorld().WithPlayer(null);

    public void Dispose() => world.Dispose();

    /// The player took today's gift and leaves with so many lives and so much energy.
    [Theory]
    [InlineData("05 14:00", 3, 58, "05 15:00 lives, 05 14:48 energy, 06 10:00 gift")]
    [InlineData("05 14:00", 5, 60, "06 10:00 gift")]
    [InlineData("05 23:30", 3, 58, "06 10:00 gift")]    // nothing wakes the player
    [InlineData("05 08:30", 4, 60, "05 09:00 lives, 06 10:00 gift")]
    public void The_desktop_tells_what_comes_while_the_player_is_away(string left, int lives, int energy, string expected)
    {
        world.Zone = berlin;
        world.Now = TimeZoneInfo.ConvertTimeToUtc(DateTime.Parse($"2027-01-{left}", CultureInfo.InvariantCulture), berlin);
        var now = world.Now.Ticks;
        var player = new PlayerView();
        player.SetInfo(new()
        {
            level = 60, lastLifeFillTimeTicks = now, lastEnergyFillTimeTicks = now, lastObtainedDailyBonusTimeTicks = now,
            rewardedUserAssetData = new() { life = lives, energy = energy },
        });
        var plan = LocalNotificationManager.Plan(player);
        Assert.Equal(expected,
            string.Join(", ", plan.Select(static each => $"{GameTimeManager.ToLocal(each.Time):dd HH:mm} {each.TextID.Split('.')[1]}")));
    }

    /// The arena closes on Monday at noon.
    [Theory]
    [InlineData(10, "arena")]
    [InlineData(2, "")]     // that was hours ago
    public void Who_plays_in_the_arena_hears_that_it_closes_soon(int hoursLeft, string expected)
    {
        world.Zone = berlin;
        var end = TimeZoneInfo.ConvertTimeToUtc(new(2027, 1, 11, 12, 0, 0), berlin);
        world.Now = end.AddHours(-hoursLeft);
        var player = new PlayerView();
        var record = new PlayerRecord
        {
            level = 200, lastLifeFillTimeTicks = end.Ticks, lastEnergyFillTimeTicks = end.Ticks,
            allStarArenaPlayData = new() { currRound = 1, endTimeTicks = end.Ticks },
        };
        record.multiPlayData.nickName = "Clover";
        var arena = record.multiPlayData.allStarData;
        (arena.sequence, arena.arenaStartTimeTick, arena.arenaEndTimeTick) = (AllStarArenaSequence.IsPlaying, end.AddDays(-7).Ticks, end.Ticks);
        player.SetInfo(record);
        var told = LocalNotificationManager.Plan(player).Find(static each => each.TextID == "notification.arena");
        Assert.Equal(expected == "" ? default : end.AddHours(-3), told.Time);
    }
}
