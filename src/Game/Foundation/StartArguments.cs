using System.Globalization;

namespace Fernwick;

/// <summary>Arguments with which the game was started. A world may have its own instead of those of the command line.</summary>
public sealed record StartArguments(Dictionary<string, string> Values)
{
    public static StartArguments Current => World.Current.Find<StartArguments>() ?? Parse(Environment.GetCommandLineArgs());

    /// <summary>Names of all arguments that are written with one dash and followed by a value.</summary>
    public static readonly string[] Names =
    [
        "level", "merge", "link", "sendlogs", "autoconfigpath", "continueauto", "autoconfigidnumbering", "autoplaymode", "playdatasheetid",
        "levelgroup", "difficulty", "spawnalphabet", "playcount", "autoPlaySprint", "machineNumber", "fastlobby",
    ];

    /// <summary>An argument without a value.</summary>
    public const string Tools = "--tools";

    /// <summary>Reads pairs of "-name value". If a name is there twice, the first value counts.</summary>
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

    /// <summary>Also looks at the environment variables, for scripts that can't change the command line.</summary>
    public string? FindAlsoInEnvironment(string name) => Find(name) ?? Environment.GetEnvironmentVariable(name);

    /// <summary>Returns null if the argument is missing. A value that can't be read is logged, and counts as missing.</summary>
    public T? Find<T>(string name, string title) where T : struct, IParsable<T>
    {
        if (Find(name) is not { } text) return null;
        if (T.TryParse(text, CultureInfo.InvariantCulture, out var value)) return value;
        Log.Error("AutoPlay", $"Invalid CommandLineArg. {title} : {text}");
        return null;
    }
}
