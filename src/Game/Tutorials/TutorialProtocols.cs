namespace Fernwick;

/// <summary>Saves in the player's record that a lesson is over.</summary>
public sealed class Protocol_SaveTutorial : AProtocol
{
    public override ProtocolID ProtocolID => ProtocolID.SaveTutorial;

    public sealed class RequestParam : ARequestParam
    {
        public int tutorialID;
    }

    public sealed class ResponseParam : AResponseParam;

    protected override AResponseParam OnRequest(ARequestParam request, DateTime now, ref PlayerRecord? record)
    {
        record!.AddEndedTutorialID(((RequestParam)request).tutorialID);
        return new ResponseParam { record = record };
    }
}
