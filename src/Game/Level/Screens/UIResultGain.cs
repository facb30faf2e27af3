namespace Fernwick;

/// <summary>Something that a won level has brought.</summary>
public sealed class UIResultGain : Component
{
    public enum GainKind { Coin, Energy, Trophy }

    Text _countText = null!, _rateText = null!;
    Node _rate = null!;
    public GainKind Kind { get; private set; }

    /// <summary>`rate`: the factor for a hard level, which is shown beside the number.</summary>
    public void Show(int count, int rate)
    {
        _countText.Value = $"+{count}";
        _rate.Active = rate > 1;
        _rateText.Value = $"×{rate}";
        Node.Active = true;
        World.Sounds.Play("sfx_common_get");
    }
}
