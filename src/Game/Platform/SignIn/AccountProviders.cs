using static Fernwick.SavedGames;

namespace Fernwick;

/// The providers with which players can sign in, and those that open the account that is signed in here.
public sealed class AccountProviders(CloudLink link)
{
    List<AccountProvider> _offered = [];

    /// Asks the server which providers it offers.
    public IEnumerator<Wait> Fetch() =>
        CloudAnswers.AskUntilAnswered("GetProviders", stop => link.Cloud.GetProviders(stop), offered => _offered = offered);

    /// Names of the providers that the server offers now, and of those that open the account.
    public List<string> Names => [.. _offered.Select(static provider => provider.Name).Union(SignedInWith).Order(StringComparer.Ordinal)];

    /// Returns null if the server doesn't offer this provider.
    public AccountProvider? Find(string name) => _offered.Find(provider => provider.Name == name);

    // ---- the account

    /// Names of the providers that open the account. First comes the one with which the player has signed in here.
    public List<string> SignedInWith => PlatformData.Load().signedInWith;

    public void Note(List<string> providers, string? used)
    {
        List<string> next = [.. providers.OrderBy(provider => provider != used)];
        if (!next.SequenceEqual(SignedInWith)) PlatformData.Change(data => data.signedInWith = next);
    }

    /// Returns false for all providers while the server refuses the account's pass.
    public bool IsSignedInWith(string provider) => link is { IsSignedIn: true, IsPassRefused: false } && SignedInWith.Contains(provider);

    /// The provider with which a signed-in player signs in once more to add another one; null if nobody is signed in. Otherwise, whoever has got hold
    /// of a pass could add their own sign-in, and stay in the account.
    public AccountProvider? Known => _offered.Find(provider => IsSignedInWith(provider.Name));

    /// The provider with which the account began, if the server offers it: that one can remove all others from the account. The ID of an account ends
    /// with the name of this provider, `_`, and letters without `_`.
    public AccountProvider? First =>
        OwnNotes.account.Split(':')[^1] is var id && id.LastIndexOf('_') is > 0 and var end ? Find(id[..end]) : null;

    /// The provider that proves who the player is when `provider` is removed from the account; null if signing out of it leaves the account on this
    /// computer only. That is so for the provider with which the player has signed in here, and for the one with which the account began.
    public string? ProverBeside(string provider) =>
        IsSignedInWith(provider) && SignedInWith[0] != provider && First?.Name is var first && first != provider ? first : null;

    /// False if the account's own server no longer offers any provider that leads to it: whoever signs out can't sign in there again.
    public bool CanReturn =>
        !link.Servers.IsAccountFromHere || _offered.Count == 0 || _offered.Exists(provider => SignedInWith.Contains(provider.Name));

    /// Name of a provider with which the player can sign in to the account again. If the server refuses the pass, the provider that was used here may
    /// have been removed.
    public string WayBack => (link.IsPassRefused ? First?.Name : null) ?? SignedInWith.Find(provider => Find(provider) is not null)
        ?? SignedInWith.FirstOrDefault() ?? "";
}
