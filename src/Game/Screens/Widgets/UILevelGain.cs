namespace Fernwick;

/// <summary>The gain of a level for a content, which flies to its icon.</summary>
public sealed class UILevelGain : AFlyingIcon
{
    /// <summary>Seconds for which the gain can be read before it flies off.</summary>
    float _delayBeforeFlight = 0.45f;

    Image _picture = null!;
    Text _countText = null!, _rateText = null!;
    Node _rate = null!;

    /// <summary>True once the gain flies: the player has had time to read it.</summary>
    public bool IsFlying { get; private set; }

    public IEnumerator<Wait> Show(Picture picture, int count, int rate, Vector2 target)
    {
        _picture.Picture = picture;
        _countText.Value = $"+{count}";
        _rate.Active = rate > 1;
        _rateText.Value = $"×{rate}";
        if (rate > 1) World.Sounds.Play("sfx_common_hotTime_multiply");
        yield return Wait.Seconds(_delayBeforeFlight);
        // Hide the numbers, because the next gain appears in the same place.
        IsFlying = true;
        _countText.Node.Active = _rate.Active = false;
        yield return Wait.For(Fly(Node.WorldPosition, target, new(HasOwnBow: true, StartScale: 1, EndScale: 0.45f)));
        Node.Destroy();
    }
}
