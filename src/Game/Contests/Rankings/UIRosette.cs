namespace Fernwick;

/// On the portrait of whoever has won contests, for all who meet them: how many.
public sealed class UIRosette : Component
{
    Text _count = null!;

    public void SetInfo(int victories)
    {
        Node.Active = victories > 0;
        _count.SetNumber(victories);
    }
}
