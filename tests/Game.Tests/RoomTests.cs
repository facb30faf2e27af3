using System.Text.RegularExpressions;

namespace Game.Tests;

/// The game is sorted into rooms, each a folder. A room knows those above it in this list, never those below. Only the counter of
/// the shop is open to all: events sell things, too.
public partial class RoomTests
{
    static readonly string[] rooms =
    [
        "Foundation", "Tables", "Player", "Screens", "Platform", "Events", "Contests", "Progress", "Shop", "Merge", "Level", "Tutorials", "Lobby",
        "Start", "DevTools",
    ];

    [Fact]
    public void Rooms_know_only_those_above_them()
    {
        var folder = Path.Combine(Content.Folder, "../src/Game");
        var sources = Directory.GetFiles(folder, "*.cs", SearchOption.AllDirectories)
            .Select(file => (Name: Path.GetRelativePath(folder, file), Text: Silent().Replace(File.ReadAllText(file), "")))
            .Select(source => (source.Name, source.Text, Room: Array.IndexOf(rooms, source.Name.Split(Path.DirectorySeparatorChar)[0]))).ToArray();
        Assert.All(sources, static source => Assert.True(source.Room >= 0, $"{source.Name} lies in no room."));

        // A class in several rooms belongs to the highest. A name that something inside a class has, too, tells nothing.
        var inner = sources.SelectMany(static source => InnerName().Matches(source.Text)).Select(static match => match.Groups[1].Value).ToHashSet();
        var homes = sources.SelectMany(static source => Type().Matches(source.Text).Select(match => (Name: match.Groups[1].Value, source.Room)))
            .Where(type => !inner.Contains(type.Name)).GroupBy(static type => type.Name, static type => type.Room)
            .ToDictionary(static types => types.Key, static types => types.Min());

        Assert.Empty(sources.SelectMany(source => Use().Matches(source.Text).Select(static match => match.Value).Distinct()
            .Where(name => homes.GetValueOrDefault(name) > source.Room && name != "Purchases")
            .Select(name => $"{source.Name} uses {name} of {rooms[homes[name]]}")));
    }

    [GeneratedRegex("""//.*|"(\\.|[^"\\\n])*"|\bKey\.\w+|enum \w+\s*\{[^}]*\}""")]
    private static partial Regex Silent();

    [GeneratedRegex(@"^(?:\w+ )*(?:class|struct|record|enum|interface) (\w+)", RegexOptions.Multiline)]
    private static partial Regex Type();

    [GeneratedRegex(@"^ +(?:\w+ )*(?:class|struct|record|enum|interface|\w+\??(?= \w+ \{ get)) (\w+)", RegexOptions.Multiline)]
    private static partial Regex InnerName();

    /// Not a member, nor a call of a method.
    [GeneratedRegex(@"(?<![.\w])(?:(?<=new )[A-Z]\w+|[A-Z]\w+(?![\w(]| =>))")]
    private static partial Regex Use();
}
