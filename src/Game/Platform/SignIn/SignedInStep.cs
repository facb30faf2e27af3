namespace Fernwick;

/// <summary>Says once that a sign-in has succeeded, that the server no longer accepts it, or that the account was deleted.</summary>
public sealed class SignedInStep : ALobbyStep
{
    protected override IEnumerable<Announcement> Announce(PlayerView player)
    {
        if (CloudLink.I is not { } cloud) yield break;
        if (cloud.LastSignIn != "") yield return new(AnnouncementKind.Service, () => TellOfSignIn(cloud));
        else if (cloud.LastDeletion != "") yield return new(AnnouncementKind.Service, () => TellOfDeletion(cloud));
        // Never ask for a sign-in at another server: it could belong to a stranger.
        else if (cloud is { IsPassRefused: true, Servers.IsAccountFromHere: true } && PlatformData.Load() is { isRefusalTold: false }
            && cloud.Providers.Find(cloud.Providers.WayBack) is { } provider)
            yield return new(AnnouncementKind.Service, () => TellOfRefusal(provider.Name));
    }

    static IEnumerator<Wait> TellOfSignIn(CloudLink cloud)
    {
        var messageID = PlatformData.Load().userBeforeSignIn == "" ? "setting.desc_success_login" : "account.kept_here";
        Tell("setting.login_success_title", messageID, cloud.LastSignIn);
        cloud.LastSignIn = "";
        yield break;
    }

    static IEnumerator<Wait> TellOfDeletion(CloudLink cloud)
    {
        Tell("setting.title_signout", "account.deleted", cloud.LastDeletion);
        cloud.LastDeletion = "";
        yield break;
    }

    static IEnumerator<Wait> TellOfRefusal(string provider)
    {
        PlatformData.Change(static data => data.isRefusalTold = true);
        Tell("setting.login_fail_title", "account.sign_in_again", provider);
        yield break;
    }

    static void Tell(string titleID, string messageID, string provider) => PopupManager.I.Push(PopupID.General,
        UIAccountButton.Tell(titleID, messageID, provider, "icons/account"), DimmerID, hidePrev: true);
}
