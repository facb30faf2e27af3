using Fernwick;

namespace Game.Tests;

public sealed class ThemeTests
{
    /// <summary>The calendar is read before any screen could report the fault. The title page reads it again, and reports it.</summary>
    [Theory]
    [InlineData("[{ \"ID\": 1, ")]
    [InlineData("[{ \"ID\": \"Christmas\" }]")]
    [InlineData(null)]
    public void With_a_damaged_calendar_the_fair_looks_as_usual(string? text)
    {
        var file = Path.GetTempFileName();
        if (text is null) File.Delete(file);
        else File.WriteAllText(file, text);
        Assert.Empty(ThemeResManager.ReadCalendar(file));
        File.Delete(file);
    }
}
