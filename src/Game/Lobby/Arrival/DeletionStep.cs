namespace Fernwick;

/// Asks once more whether to delete everything, if the game was torn away while it did so, here or at the server.
public sealed class DeletionStep : ALobbyStep
{
    protected override IEnumerable<Announcement> Announce(PlayerView player)
    {
        if (PlatformData.Load().isDeleting) yield return new(AnnouncementKind.Service, Ask);

        static IEnumerator<Wait> Ask()
        {
            PlatformData.Change(static data => data.isDeleting = false);
            return Show(PopupID.DeleteAccountConfirm);
        }
    }
}
