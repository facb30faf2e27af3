namespace Fernwick;

/// Says in passing, beside its sign, what a new mission asks for, or what else is to be done.
public sealed class UIMissionBubble : Component
{
    Image _wanted = null!;
    Text _sender = null!, _words = null!;

    public void Tell(MissionData mission) => Tell(mission.GetIcon(), mission.SenderID, mission.GetDescription());

    /// The same, for who wants to know that it stood there long enough.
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
