using System.Globalization;

namespace Fernwick;

/// What the game was started with. A world may have its own, beside those of the command line.
public sealed record StartArguments(Dictionary<string, string> Values)
{
    public static StartArguments Current => World.Current.Find<StartArguments>() ?? Parse(Environment.GetCommandLineArgs());

    /// All that have one dash and a value.
    public static readonly string[] Names =
    [
        "level", "merge", "link", "sendlogs", "autoconfigpath", "continueauto", "autoconfigidnumbering", "autoplaymode", "playdatasheetid",
        "levelgroup", "difficulty", "spawnalphabet", "playcount", "autoPlaySprint", "machineNumber", "fastlobby",
    ];

    /// Has no value behind it.
    public const string Tools = "--tools";

    /// Pairs of "-name value"; the first one of a name wins.
    public static StartArguments Parse(params string[] arguments)
    {
        var values = new Dictionary<string, string>();
        for (var i = 0; i < arguments.Length - 1; i++)
        {
            if (!arguments[i].StartsWith('-') || arguments[i] == Tools) continue;
            values.TryAdd(arguments[i][1..], arguments[i + 1]);
            i++;
        }
        return new(values);
    }

    public string? Find(string name) => Values.GetValueOrDefault(name);

    /// For batches that can't change the command line.
    public string? FindAlsoInEnvironment(string name) => Find(name) ?? Environment.GetEnvironmentVariable(name);

    /// None for what is missing, or no such value: that is told.
    public T? Find<T>(string name, string title) where T : struct, IParsable<T>
    {
        if (Find(name) is not { } text) return null;
        if (T.TryParse(text, CultureInfo.InvariantCulture, out var value)) return value;
        Log.Error("AutoPlay", $"Invalid CommandLineArg. {title} : {text}");
        return null;
    }
}
