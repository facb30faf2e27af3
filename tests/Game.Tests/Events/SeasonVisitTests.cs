using Fernwick;

namespace Game.Tests;

/// The events of a season as a player meets them: from the fair, by touching what is there.
public sealed class SeasonVisitTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("season").FullName;
    readonly Calendar calendar = new();

    public void Dispose() => Directory.Delete(folder, true);

    Visitor VisitAt(int level, DateTime day)
    {
        var visitor = new Visitor(folder);
        calendar.Now = day;
        visitor.World.Set<TimeProvider>(calendar);
        visitor.EnterTheFair();
        visitor.GoTo(level);
        return visitor;
    }

    [Fact]
    public void Looks()
    {
        using var visitor = VisitAt(60, new(2027, 12, 22, 12, 0, 0));
        for (var i = 0; i < 8; i++)
        {
            visitor.Wait(3);
            Photo.Take(visitor, $"{i}_{Visitor.Popup}");
            if (Visitor.Popup != PopupID.None) visitor.Press(Key.Escape);
        }
        Assert.True(visitor.Errors.Count == 0, string.Join("\n", visitor.Errors));
    }

    sealed class Calendar : TimeProvider
    {
        public DateTime Now;

        public override DateTimeOffset GetUtcNow() => new(Now, TimeSpan.Zero);
        public override TimeZoneInfo LocalTimeZone => TimeZoneInfo.Utc;
    }
}
