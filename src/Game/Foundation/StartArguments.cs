namespace Fernwick;

/// What the program was started with.
public static class StartArguments
{
    public static Dictionary<string, string> GetCustomArgDic() => GetCustomArgDic(Environment.GetCommandLineArgs());

    /// Pairs of "-name value"; the first one of a name wins.
    internal static Dictionary<string, string> GetCustomArgDic(string[] arguments)
    {
        var values = new Dictionary<string, string>();
        for (var i = 0; i < arguments.Length - 1; i++)
        {
            if (!arguments[i].StartsWith('-')) continue;
            values.TryAdd(arguments[i][1..], arguments[i + 1]);
            i++;
        }
        return values;
    }
}
