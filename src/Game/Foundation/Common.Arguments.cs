namespace Fernwick;

public static partial class Common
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

    /// Where an automatic player notes how to go on after a restart.
    public static string GetContinueAutoFilePath() => "ContinueAuto.json";
}
