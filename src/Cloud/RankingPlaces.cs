using System.Text.RegularExpressions;

namespace Fernwick;

/// <summary>The places with a ranking: the world, some countries, and the region, which is all other countries together. Countries are given by their
/// two-letter codes.</summary>
public sealed partial class RankingPlaces(IEnumerable<string> countries)
{
    public const string World = "world", Region = "region";

    /// <summary>The countries with a ranking of their own, in small letters.</summary>
    public IReadOnlyList<string> Countries { get; } = [.. countries.Select(static country => country.ToLowerInvariant())];

    /// <summary>Countries in which the invented players live. Only a few belong to the region,
    /// or its ranking would be nearly the same as the world's.</summary>
    internal IReadOnlyList<string> Inhabited => field ??=
        [.. ((string[])["au", "nl", "se"]).Union(Countries).Select(static country => country.ToUpperInvariant())];

    /// <summary>Returns the place whose ranking this document is, or null for another document.</summary>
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
