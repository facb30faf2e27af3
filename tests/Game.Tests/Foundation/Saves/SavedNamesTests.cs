using Fernwick;

namespace Game.Tests;

/// <summary>Saves depend on the names of fields and kinds. `names.txt` lists all that any version has saved.
/// After a new field, FERNWICK_NAMES=new adds it there.</summary>
public class SavedNamesTests
{
    static string[] Known => File.ReadAllLines(SavedNames.FileOf("names.txt"));

    [Fact]
    public void All_names_that_were_ever_saved_can_be_read()
    {
        var lost = Known.Where(static line => !line.Contains('=') && !SavedNames.IsRead(line) && !SavedNames.IsDropped(line)).ToArray();
        Assert.True(lost.Length == 0, $"Players would lose what is saved under these names. Add them to `FormerNames`:\n{string.Join('\n', lost)}");
    }

    /// <summary>Boards are saved with the names of enumeration values, records with their numbers.</summary>
    [Fact]
    public void Saved_enumerations_keep_their_names_and_numbers()
    {
        var types = typeof(PlayerRecord).Assembly.GetTypes().Where(static type => type.IsEnum).ToLookup(static type => type.Name);
        foreach (var line in Known.Where(static line => line.Contains('=')))
        {
            var (type, name, number) = (line.Split('.')[0], line.Split('.', ' ')[1], int.Parse(line.Split(' ')[^1]));
            Assert.True(types[type].Any(found => Enum.TryParse(found, name, out var value) && Convert.ToInt32(value) == number),
                $"{line} has changed.");
        }
    }

    [Fact]
    public void All_names_of_today_are_listed()
    {
        var fresh = SavedNames.OfToday().Except(Known).ToArray();
        if (Environment.GetEnvironmentVariable("FERNWICK_NAMES") == "new")
            File.WriteAllLines(SavedNames.SourceOf("names.txt"), Known.Concat(fresh).Order(StringComparer.Ordinal));
        else Assert.True(fresh.Length == 0, $"Run this test with FERNWICK_NAMES=new, so that these names stay readable:\n{string.Join('\n', fresh)}");
    }
}
