using System.Runtime.CompilerServices;
using System.Text;
using System.Text.Json;
using Fernwick;

namespace Game.Tests;

/// <summary>Authored files that were damaged, mixed up or written with bad intent: each is refused with a message, or works.</summary>
public sealed class SpoiltContentTests : IDisposable
{
    static SpoiltContentTests() => RuntimeHelpers.RunModuleConstructor(typeof(GameBuild).Module.ModuleHandle);

    static readonly string[] _odd =
        ["", "\0", "null", "-1", "99999999999999999999", "1e999", "NaN", "[", "]", "{", "}", "\"", "'", "<", ">", "/>", "<Node>", "&#0;", "#", ".",
        "\n", "\t", "*", "é", "\uD800", new string('[', 5000), new string('9', 5000), new string('\n', 500)];

    readonly string _folder = Directory.CreateTempSubdirectory("spoilt").FullName;

    public void Dispose() => Patience.Delete(_folder);

    /// <summary>Returns the text with some parts lost, doubled, moved or replaced.</summary>
    static string Spoil(string text, Random random)
    {
        for (var i = random.Next(1, 5); i > 0 && text != ""; i--)
        {
            var (start, length) = (random.Next(text.Length), random.Next(1, random.Next(2, 60)));
            var end = Math.Min(start + length, text.Length);
            text = random.Next(6) switch
            {
                0 => text[..start],
                1 => text[..start] + text[end..],
                2 => text[..end] + text[start..],
                3 => text[..start] + text[random.Next(text.Length)..][..1] + text[end..],
                _ => text[..start] + _odd[random.Next(_odd.Length)] + text[(random.Next(2) == 0 ? start : end)..],
            };
        }
        return text;
    }

    /// <summary>Writes the file, now and then with a byte that belongs to no text.</summary>
    static void Write(string file, string text, Random random)
    {
        var bytes = Encoding.UTF8.GetBytes(text);
        if (bytes.Length > 0 && random.Next(5) == 0) bytes[random.Next(bytes.Length)] = (byte)random.Next(256);
        File.WriteAllBytes(file, bytes);
    }

    static string[] Files(string folder, string pattern) =>
        [.. Directory.GetFiles(Content.FileOf(folder), pattern, SearchOption.AllDirectories).Order(StringComparer.Ordinal)];

    [Fact]
    public void Damaged_levels_are_refused_or_work()
    {
        var files = Files("Levels/1", "*.txt");
        Malice.Many(500, number =>
        {
            var random = new Random(number);
            var text = Spoil(File.ReadAllText(files[random.Next(files.Length)]), random);
            var faults = new List<Fault>();
            var level = LevelText.Read("Levels/1/1.txt", text, faults);
            Assert.All(faults, static fault => Assert.NotEqual("", fault.Message));
            if (faults.Count == 0) Assert.False(level.IsInvalidLevel(out _));
        });
    }

    [Fact]
    public void Damaged_packed_levels_are_refused_or_work()
    {
        var archive = Path.Combine(_folder, "levels");
        Assert.Empty(LevelBundle.Pack(archive, []));
        var whole = File.ReadAllBytes(archive);
        Malice.Many(50, number =>
        {
            var random = new Random(number);
            var bytes = whole[..(random.Next(10) == 0 ? random.Next(whole.Length) : whole.Length)];
            for (var i = random.Next(40); i >= 0; i--)
                bytes[random.Next(2) == 0
                    ? random.Next(bytes.Length) : bytes.Length - 1 - random.Next(Math.Min(20_000, bytes.Length))] = (byte)random.Next(256);
            var file = Path.Combine(_folder, $"{number}");
            File.WriteAllBytes(file, bytes);
            try
            {
                var bundle = LevelBundle.FromArchive(file);
                foreach (var name in bundle.Names) bundle.Load<AInGameLevelData_Build>(name);
            }
            catch (InvalidDataException)
            {
                // Without its table of contents, an archive can't be opened at all.
            }
        });
    }

    [Fact]
    public void Damaged_tables_and_texts_are_refused_or_work()
    {
        var files = Files("Data/DataBuildObject", "*.json");
        var texts = Files("Data/StringDataBuildObject", "*.json");
        Malice.Many(500, number =>
        {
            var random = new Random(number);
            var isTable = number % 4 > 0;
            var source = isTable ? files[random.Next(files.Length)] : texts[random.Next(texts.Length)];
            var file = Path.Combine(_folder, $"{number}.json");
            Write(file, Spoil(File.ReadAllText(source), random), random);
            try
            {
                if (isTable) DataFile.ReadTable(file, DataManager.RowClassOf(Enum.Parse<DataManager.Key>(Path.GetFileNameWithoutExtension(source)))!);
                else DataFile.ReadTexts(file);
            }
            catch (JsonException e)
            {
                Assert.Contains($"{number}.json:", e.Message);
            }
        });
    }

    [Fact]
    public void Damaged_templates_are_refused_or_work()
    {
        var root = Content.FileOf("");
        var files = Files("UI", "*.xml").Concat(Files("Element", "*.xml")).Concat(Files("Effect", "*.xml")).ToArray();
        Malice.Many(500, number =>
        {
            var random = new Random(number);
            var (source, place) = (files[random.Next(files.Length)], Path.Combine(_folder, $"{number}"));
            var path = Path.GetRelativePath(root, source);
            Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(place, path))!);
            Write(Path.Combine(place, path), Spoil(File.ReadAllText(source), random), random);
            using var world = new World(1);
            GameApp.Prepare(world);
            world.Resources = world.Resources.With(place);
            Assert.False(Template.Get(path[..^4]).Instantiate(world).IsDestroyed);
            for (var i = 0; i < 3; i++) world.Step(1 / 60f);
        });
    }
}
