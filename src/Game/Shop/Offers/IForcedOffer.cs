namespace Fernwick;

/// <summary>An icon in the lobby whose popup opens by itself now and then: the basket, the ladder or the parade. They take turns.</summary>
public interface IForcedOffer
{
    ContentsOpenType Type { get; }

    /// <summary>True if the offer was last shown long enough ago, and the player could pay for it or, at the parade,
    /// has begun to earn the next wagon.</summary>
    bool IsDue(PlayerView player);
    void OpenByItself();
}
