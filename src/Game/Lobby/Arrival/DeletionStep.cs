namespace Fernwick;

/// <summary>Asks once more whether to delete everything, if the game ended while it was deleting the player's data, here or at the server.</summary>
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
