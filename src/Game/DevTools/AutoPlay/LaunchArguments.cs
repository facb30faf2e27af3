namespace Fernwick;

/// What the game was started with. A world may have its own, beside those of the command line.
public sealed record LaunchArguments(Dictionary<string, string> Values)
{
    public static LaunchArguments Current => World.Current.Find<LaunchArguments>() ?? new(StartArguments.GetCustomArgDic());

    public string? Find(string name) => Values.GetValueOrDefault(name);

    /// For batches that can't change the command line.
    public string? FindAlsoInEnvironment(string name) => Find(name) ?? Environment.GetEnvironmentVariable(name);

    /// None for what is missing, or no such value: that is told.
    public T? Find<T>(string name, string title) where T : struct, IParsable<T>
    {
        if (Find(name) is not { } text) return null;
        if (T.TryParse(text, System.Globalization.CultureInfo.InvariantCulture, out var value)) return value;
        Log.Error("AutoPlay", $"Invalid CommandLineArg. {title} : {text}");
        return null;
    }
}
