namespace Fernwick;

/// Says beside its sign what a new mission asks for, until the next touch.
public sealed class UIMissionBubble : Component
{
    Image _wanted = null!;
    Text _words = null!;

    public void Tell(MissionData mission)
    {
        (_wanted.Picture, _words.Value, Node.Active) = (mission.GetIcon(), mission.GetDescription(), true);
        Node.FindUp<UILobbySign>()!.Swing();
    }

    protected override void OnUpdate()
    {
        if (World.Input.WentDown && !UIManager.IsDimmerEnabled()) Node.Active = false;
    }

    /// Nor is it there when the player comes back from elsewhere.
    protected override void OnDisable() => Node.Active = false;
}
