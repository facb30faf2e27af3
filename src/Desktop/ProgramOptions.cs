using System.Reflection;
using Engine;
using Fernwick;

/// <summary>The options with which the program was started. The game itself reads all others through `StartArguments`.</summary>
sealed class ProgramOptions
{
    public const string Help = """
          --data DIR     keep the player's data in this folder, as FERNWICK_DATA does
          --server URL   play against others who use this server, as FERNWICK_SERVER does
          --window WxH   open the window at this size, such as 540x960
          --tools        show the tools of developers, as F12 does (not in builds for players), and print more of the log
          -level 1/12    play this level alone, without a player
          -merge 1       build on this island alone
          -link URL      lead to an island of the map (fernwickfair://open?episode_3) or to the season's event (?season_event);
                         a game that runs already goes there
          -autoconfigpath FILE
                         plays by itself, as the file says; -continueauto true goes on after an interruption (not in builds for players)
          -sendlogs 1    only send what games that played by themselves have left
        """;

    public string? Data { get; private set; } = Environment.GetEnvironmentVariable("FERNWICK_DATA");
    public string? Server { get; private set; } = Environment.GetEnvironmentVariable("FERNWICK_SERVER")
        ?? typeof(ProgramOptions).Assembly.GetCustomAttributes<AssemblyMetadataAttribute>().FirstOrDefault(static each => each.Key == "Server")?.Value;
    public WindowPlace? Place { get; private set; }
    public bool ShowsTools { get; }
    public string? Link { get; }
    public bool WantsHelp { get; private set; }

    /// <summary>Text for the player about the first option that makes no sense; null if there is none.</summary>
    public string? Fault { get; }

    public ProgramOptions(string[] args)
    {
        // Web pages choose the link. On Windows, one with quotation marks in it could bring options of its own, such as another server.
        if (Array.IndexOf(args, "-link") is >= 0 and var link && args.Length > link + 2)
        {
            Fault = "No option may follow '-link URL'.";
            return;
        }
        ShowsTools = args.Contains(StartArguments.Tools);
        args = [.. args.Where(static argument => argument != StartArguments.Tools)];
        // The menu of a Linux desktop starts the game with `-link`, even if there is no link.
        if (args is [.., "-link"]) args = args[..^1];
        Link = StartArguments.Parse(args).Find("link");
        for (var i = 0; i < args.Length && !WantsHelp && Fault is null; i += 2) Fault = Read(args[i], i + 1 < args.Length ? args[i + 1] : "");
        if (!string.IsNullOrEmpty(Server) && !IsAddress(Server)) Fault ??= $"'{Server}' is no address of a server, such as http://192.168.1.5:5040.";
    }

    static bool IsAddress(string text) => Uri.TryCreate(text, UriKind.Absolute, out var address) && address.Scheme is "http" or "https";

    /// <summary>Reads one option. Returns null, or a text for the player if the option makes no sense.</summary>
    string? Read(string name, string value)
    {
        if (name is "--help" or "-h") WantsHelp = true;
        else if (name == "--data" && value != "") Data = value;
        else if (name == "--server" && value != "") Server = value;
        else if (name == "--window" && WindowPlace.ParseSize(value) is { } size) Place = size;
        else if (value == "" || !name.StartsWith('-') || !StartArguments.Names.Contains(name[1..]))
            return $"'{name}{(value == "" ? "" : " ")}{value}' is not understood. These are:\n{Help}";
        return null;
    }
}
