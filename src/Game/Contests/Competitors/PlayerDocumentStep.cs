namespace Fernwick;

/// What the levels since the last visit have brought is told to the others.
public sealed class PlayerDocumentStep : ALobbyStep
{
    public override IEnumerator<Wait> Process()
    {
        Global.ContestManager.UploadMultiPlayDoc();
        Global.ContestManager.CheckAssetAbuser();
        yield break;
    }
}
