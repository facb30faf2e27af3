namespace Fernwick;

/// <summary>A bubble beside an icon. It tells for a moment what a new mission asks for, or what else there is to do.</summary>
public sealed class UIMissionBubble : Component
{
    Image _wanted = null!;
    Text _sender = null!, _words = null!;

    public void Tell(MissionData mission) => Tell(mission.GetIcon(), mission.SenderID, mission.GetDescription());

    /// <summary>`onRead`: called once the player has had time to read the bubble.</summary>
    public void Tell(MissionData mission, Action onRead)
    {
        Tell(mission);
        StartRoutine(Process());

        IEnumerator<Wait> Process()
        {
            yield return Wait.Seconds(Reading.SecondsFor(mission.GetDescription()));
            onRead();
        }
    }

    public void Tell(Picture wanted, string senderID, string words)
    {
        (_sender.Key, _sender.Node.Active) = (senderID, senderID != "");
        (_wanted.Picture, _words.Value, Node.Active) = (wanted, words, true);
        Node.FindUp<UILobbySign>()?.Swing();
    }
}
