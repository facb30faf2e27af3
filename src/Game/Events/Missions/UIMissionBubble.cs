namespace Fernwick;

/// Says in passing, beside its sign, what a new mission asks for.
public sealed class UIMissionBubble : Component
{
    Image _wanted = null!;
    Text _sender = null!, _words = null!;

    public void Tell(MissionData mission)
    {
        (_sender.Key, _sender.Node.Active) = (mission.SenderID, mission.SenderID != "");
        (_wanted.Picture, _words.Value, Node.Active) = (mission.GetIcon(), mission.GetDescription(), true);
        Node.FindUp<UILobbySign>()!.Swing();
    }
}
