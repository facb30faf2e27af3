namespace Fernwick;

/// <summary>Sends the player's new results at each arrival in the fair. If the cloud was away, also asks whether it is back.</summary>
public sealed class PlayerDocumentStep : ALobbyStep
{
    public override IEnumerator<Wait> Prepare()
    {
        if (ContestManager.IsOffline) Global.ContestManager.WaitForCloud();
        Global.ContestManager.UploadMultiPlayDoc();
        Global.ContestManager.CheckAssetAbuser();
        yield break;
    }
}
