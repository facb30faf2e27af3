namespace Fernwick;

/// Something that a won level has brought.
public sealed class UIResultGain : Component
{
    public enum GainKind { Coin, Energy, Trophy }

    Text _countText = null!;
    public GainKind Kind { get; private set; }

    public void Show(int count)
    {
        _countText.Value = $"+{count}";
        Node.Active = true;
        World.Sounds.Play("sfx_common_get");
    }
}
