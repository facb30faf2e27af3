using Fernwick;

namespace Game.Tests;

public class LongTextTests
{
    /// <summary>German and French can need half as much room again as English.</summary>
    const float Growth = 1.6f;

    static string Lengthen(string text)
    {
        var words = text.Split(' ');
        for (var i = 0; i < words.Length; i++) words[i] += new string('n', (int)(words[i].Length * (Growth - 1) + 0.5f));
        return string.Join(' ', words);
    }

    [Fact]
    public void Every_fixed_text_has_room_for_other_languages()
    {
        using var world = new World(1);
        GameApp.Prepare(world);
        world.Screen.Size = new(1080, 1920);
        var texts = new StringDataManager(StringDataManager.DefaultLanguageID);
        world.Set<TextSource>(key => Lengthen(texts.GetString(key)));
        var canvas = new Node(world, "canvas");
        canvas.Add<Canvas>();

        var faults = new List<string>();
        foreach (var file in Directory.EnumerateFiles(Content.FileOf("UI"), "*.xml", SearchOption.AllDirectories))
        {
            var path = Path.ChangeExtension(Path.GetRelativePath(Content.FileOf(""), file), null);
            if (path.EndsWith("UIManager")) continue;
            var node = Template.Get(path).Instantiate(world, canvas);
            TabPages.Spread(node);
            world.Layouts.Update();
            foreach (var text in node.FindAll<Text>())
            {
                if (text.Key == "" || text.Node.Rect is not { } rect) continue;
                var (needed, room) = (text.Bounds, rect.Size + new Vector2(text.Size * text.Style.Outline + 2));
                if (needed.Width > room.X || needed.Height > room.Y)
                    faults.Add($"{path}: '{text.Node.Path}' {needed.Width:0} x {needed.Height:0} in {room.X:0} x {room.Y:0}: {text.Value}");
            }
            node.Destroy();
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }
}
