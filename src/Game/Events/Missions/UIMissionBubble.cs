namespace Fernwick;

/// Says in passing, beside its sign, what a new mission asks for.
public sealed class UIMissionBubble : Component
{
    Image _wanted = null!;
    Text _words = null!;

    public void Tell(MissionData mission)
    {
        (_wanted.Picture, _words.Value, Node.Active) = (mission.GetIcon(), mission.GetDescription(), true);
        Node.FindUp<UILobbySign>()!.Swing();
    }
}
