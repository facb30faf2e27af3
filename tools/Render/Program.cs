using System.Globalization;
using Render;

if (args.Length < 2 || args[0].StartsWith('-'))
{
    Console.Error.WriteLine("""
        Draws a template as the game would show it: Render TEMPLATE OUT.png [options]
          --size 1080x1920   pixels of the screen; what is no UI fills it
          --time 0.5         seconds that pass before
          --strip 8          so many pictures side by side, from the start to that time
          --set name=value   what a node that inserts the template could say, or "label.text=Hello" for a node in it
        """);
    return 2;
}

var stage = new Stage(args[0]);
for (var i = 2; i + 1 < args.Length; i += 2)
{
    var value = args[i + 1];
    switch (args[i])
    {
        case "--size": stage.Size = new(float.Parse(value.Split('x')[0]), float.Parse(value.Split('x')[1])); break;
        case "--time": stage.Time = float.Parse(value, CultureInfo.InvariantCulture); break;
        case "--strip": stage.Pictures = int.Parse(value); break;
        case "--set": stage.Set(value[..value.IndexOf('=')], value[(value.IndexOf('=') + 1)..]); break;
        default:
            Console.Error.WriteLine($"'{args[i]}' is not understood.");
            return 2;
    }
}
File.WriteAllBytes(args[1], stage.Draw());
return 0;
