using System.Globalization;
using Npgsql;

namespace Fernwick.CloudServer;

/// <summary>Settings of the server. `Faults` gets a sentence for each wrong one, which never contains a secret.</summary>
public sealed class Settings
{
    public const int ShortestSupportKey = 16;

    public NpgsqlConnectionStringBuilder Database { get; }
    public string Files { get; }
    public int? LastLevel { get; }
    public TimeSpan ClockAhead { get; }

    /// <summary>Players who may begin at once at the same address. All limits of an address grow with it.</summary>
    public int PlayersOfAddress { get; }

    /// <summary>Megabytes that the files of all games may take together.</summary>
    public long MegabytesOfFiles { get; }

    /// <summary>True if a web server opens the connections, and tells for whom.</summary>
    public bool IsBehindWebServer { get; }

    public string SupportKey { get; }
    public List<AccountProvider> Providers { get; } = [];

    /// <summary>Addresses at which players can sign in.</summary>
    public List<string> Addresses { get; } = [];

    public List<string> Faults { get; } = [];

    public Settings(IConfiguration source)
    {
        Database = ReadDatabase(source["Database"]);
        // Other users of this machine must not write there: they could lead the server to other files by links.
        var home = Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify);
        Files = Path.GetFullPath(source["Files"] is { Length: > 0 } files ? files : Path.Combine(home, "FernwickFairFiles"));
        try
        {
            SentFiles.CreateFolder(Files);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Faults.Add($"Files is \"{Files}\", where no folder can be made: {e.Message}");
        }
        LastLevel = source["LastLevel"] is { Length: > 0 } ? (int)ReadNumber("LastLevel", 0, 100_000) : null;
        PlayersOfAddress = (int)ReadNumber("PlayersOfAddress", 60, 100_000);
        MegabytesOfFiles = ReadNumber("MegabytesOfFiles", int.MaxValue, int.MaxValue);
        IsBehindWebServer = "true".Equals(source["FORWARDEDHEADERS_ENABLED"], StringComparison.OrdinalIgnoreCase);
        SupportKey = source["SupportKey"] ?? "";
        if (SupportKey.Length is > 0 and < ShortestSupportKey) Faults.Add($"SupportKey must have at least {ShortestSupportKey} letters.");
        if (source["ClockAhead"] is { Length: > 0 } ahead)
        {
            if (TimeSpan.TryParse(ahead, CultureInfo.InvariantCulture, out var time)) ClockAhead = time;
            else Faults.Add($"ClockAhead is \"{ahead}\", but must be a time such as 3.00:00:00, which is three days.");
        }
        foreach (var account in source.GetSection("Accounts").GetChildren()) ReadProvider(account);
        foreach (var address in (source["Addresses"] ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            if (IsAddress(address)) Addresses.Add($"{new Uri(address)}".TrimEnd('/'));
            else Faults.Add($"Addresses has \"{address}\", but must have addresses such as https://fair.example.org, with blanks between them.");
        }

        long ReadNumber(string name, long without, long most)
        {
            if (source[name] is not { Length: > 0 } text) return without;
            if (long.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out var number) && number >= 1 && number <= most) return number;
            Faults.Add($"{name} is \"{text}\", but must be a number from 1 to {most}.");
            return without;
        }
    }

    /// <summary>Reads how to reach the database. By default there are few connections, so that several servers can use a PostgreSQL with its default
    /// settings, and slow statements are ended.</summary>
    NpgsqlConnectionStringBuilder ReadDatabase(string? text)
    {
        const int Connections = 20;
        if (string.IsNullOrWhiteSpace(text)) Faults.Add("Database is missing, such as \"Host=db;Username=fair;Password=...\".");
        try
        {
            var database = new NpgsqlConnectionStringBuilder(text);
            if (!database.ShouldSerialize("Maximum Pool Size")) database.MaxPoolSize = Connections;
            if (!database.ShouldSerialize("Max Auto Prepare")) database.MaxAutoPrepare = 50;
            // Enough to send a player's record in one piece.
            if (!database.ShouldSerialize("Write Buffer Size")) database.WriteBufferSize = 128 * 1024;
            // To compile a statement, or to plan it anew for each player, takes longer than the statement itself. One plan for all players must not
            // read whole tables, so it uses an index wherever there is one.
            database.Options = "-c statement_timeout=10s -c jit=off -c plan_cache_mode=force_generic_plan "
                + $"-c enable_seqscan=off -c enable_hashjoin=off {database.Options}";
            return database;
        }
        catch (ArgumentException)
        {
            Faults.Add("Database can't be read; it must look like \"Host=db;Username=fair;Password=...\".");
            return [];
        }
    }

    void ReadProvider(IConfigurationSection account)
    {
        var (authority, client) = (account["Authority"] ?? "", account["Client"] ?? "");
        if (authority == "" && client == "") return;
        if (client == "") Faults.Add($"Accounts__{account.Key}__Client is missing.");
        if (!IsAddress(authority))
            Faults.Add($"Accounts__{account.Key}__Authority must be the address of a provider, such as https://accounts.example.com.");
        Providers.Add(new(account.Key, authority, client));
    }

    static bool IsAddress(string text) => Uri.TryCreate(text, UriKind.Absolute, out var address) && address.Scheme is ("http" or "https");
}
