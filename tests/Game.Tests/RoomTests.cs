using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Game.Tests;

/// <summary>The game's code is sorted into rooms, each a folder. A room may use the rooms above it in this list, but no class, member or constant of
/// those below. The largest room is sorted in the same way: the folders that make a board stand together.</summary>
public class RoomTests
{
    static readonly string[] _rooms =
    [
        "Foundation", "Tables", "Player", "Screens", "Platform", "Merge", "Shop", "Events", "Contests", "Progress",
        "Level/Board Effects Files Projectiles", "Level/Rules", "Level/Play", "Level/Screens", "Tutorials", "Lobby", "Start", "DevTools",
    ];

    static readonly string _folder = Path.GetFullPath(Path.Combine(Content.Folder, "../src/Game"));

    /// <summary>The global usings of the game's project.</summary>
    const string Usings = """
        global using System; global using System.Collections.Generic; global using System.IO; global using System.Linq;
        global using System.Net.Http; global using System.Numerics; global using System.Threading; global using System.Threading.Tasks;
        global using Engine;
        """;

    [Fact]
    public void Rooms_only_use_rooms_above_them()
    {
        var trees = Directory.GetFiles(_folder, "*.cs", SearchOption.AllDirectories).AsParallel()
            .Select(static file => CSharpSyntaxTree.ParseText(File.ReadAllText(file), path: file)).ToArray();
        Assert.All(trees, static tree => Assert.True(RoomOf(tree) >= 0, $"{tree.FilePath} lies in no room."));

        var game = CSharpCompilation.Create("Game", [.. trees, CSharpSyntaxTree.ParseText(Usings)],
            ((string)AppContext.GetData("TRUSTED_PLATFORM_ASSEMBLIES")!).Split(Path.PathSeparator)
            .Where(static path => Path.GetFileName(path) != "Game.dll").Select(static path => MetadataReference.CreateFromFile(path)),
            new(OutputKind.DynamicallyLinkedLibrary, allowUnsafe: true));
        var uses = trees.AsParallel().SelectMany(tree => FindUses(tree, game.GetSemanticModel(tree))).ToArray();
        var wrong = uses.Where(static use => use.Home < 0).Select(static use => $"{use.File} uses {use.Name}, which the test can't find.")
            .Concat(uses.Where(static use => use.Home > use.Room).Select(static use => $"{use.File} uses {use.Name} of {_rooms[use.Home]}"))
            .Distinct().ToArray();
        Assert.True(wrong.Length == 0, string.Join('\n', wrong));
    }

    /// <summary>A class written in several files belongs to the highest of their rooms.</summary>
    static IEnumerable<(string File, int Room, string Name, int Home)> FindUses(SyntaxTree tree, SemanticModel model)
    {
        var (file, room) = (Path.GetRelativePath(_folder, tree.FilePath), RoomOf(tree));
        foreach (var name in tree.GetRoot().DescendantNodes().OfType<SimpleNameSyntax>())
        {
            var found = model.GetSymbolInfo(name);
            if (found.Symbol is null && found.CandidateReason != CandidateReason.None) yield return (file, room, $"{name}", -1);
            if (found.Symbol is not (INamedTypeSymbol or IMethodSymbol or IFieldSymbol or IPropertySymbol or IEventSymbol)) continue;
            var symbol = (found.Symbol as IMethodSymbol)?.ReducedFrom ?? found.Symbol;
            if (symbol.OriginalDefinition.DeclaringSyntaxReferences is { Length: > 0 } places)
                yield return (file, room, $"{symbol}", places.Min(static place => RoomOf(place.SyntaxTree)));
        }
    }

    static int RoomOf(SyntaxTree tree)
    {
        var path = Path.GetRelativePath(_folder, tree.FilePath).Split(Path.DirectorySeparatorChar);
        return Array.FindIndex(_rooms, room => room == path[0]
            || room.StartsWith($"{path[0]}/") && room[(path[0].Length + 1)..].Split(' ').Contains(path[1]));
    }
}
