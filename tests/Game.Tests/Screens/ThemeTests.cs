using Fernwick;

namespace Game.Tests;

public sealed class ThemeTests
{
    /// It is read before there is a screen to say so; the title finds the fault again.
    [Theory]
    [InlineData("[{ \"ID\": 1, ")]
    [InlineData("[{ \"ID\": \"Christmas\" }]")]
    [InlineData(null)]
    public void Without_a_sound_calendar_the_fair_looks_as_always(string? text)
    {
        var file = Path.GetTempFileName();
        if (text is null) File.Delete(file);
        else File.WriteAllText(file, text);
        Assert.Empty(ThemeResManager.ReadCalendar(file));
        File.Delete(file);
    }
}
