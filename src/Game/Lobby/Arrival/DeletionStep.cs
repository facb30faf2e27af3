namespace Fernwick;

/// The game was torn away while it deleted everything, here or at the server: it asks once more.
public sealed class DeletionStep : ALobbyStep
{
    public override IEnumerator<Wait> Process()
    {
        if (!PlatformData.Load().isDeleting) yield break;
        PlatformData.Change(static data => data.isDeleting = false);
        yield return Wait.For(Show(PopupID.DeleteAccountConfirm));
    }
}
