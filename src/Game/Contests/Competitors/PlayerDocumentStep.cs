namespace Fernwick;

/// What the levels since the last visit have brought is told to the others; who could not be reached is asked again.
public sealed class PlayerDocumentStep : ALobbyStep
{
    public override IEnumerator<Wait> Process()
    {
        if (ContestManager.IsOffline) Global.ContestManager.AskAgain();
        Global.ContestManager.UploadMultiPlayDoc();
        Global.ContestManager.CheckAssetAbuser();
        yield break;
    }
}
