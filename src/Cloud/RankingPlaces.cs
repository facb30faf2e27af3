using System.Text.RegularExpressions;

namespace Fernwick;

/// Whose best players have a list: the world, each of these countries, and the region, which is all others together. A country is told by
/// its two letters.
public sealed partial class RankingPlaces(IEnumerable<string> countries)
{
    public const string World = "world", Region = "region";

    /// The countries with a list of their own, in small letters.
    public IReadOnlyList<string> Countries { get; } = [.. countries.Select(static country => country.ToLowerInvariant())];

    /// Where the invented players live. Were many of them in the region, its list would be nearly the same as the world's.
    internal IReadOnlyList<string> Inhabited => field ??=
        [.. ((string[])["au", "nl", "se"]).Union(Countries).Select(static country => country.ToUpperInvariant())];

    /// The place whose list the document is; null for another document.
    public static string? Find(string documentID) => ListName().Match(documentID) is { Success: true } match ? match.Groups[1].Value : null;

    public bool IsIn(string place, string country) => place switch
    {
        World => true,
        Region => !Countries.Contains(country.ToLowerInvariant()),
        _ => place.Equals(country, StringComparison.OrdinalIgnoreCase),
    };

    [GeneratedRegex(@"^top_one_hundred_(world|region|[a-z]{2})_users\z")]
    private static partial Regex ListName();
}
