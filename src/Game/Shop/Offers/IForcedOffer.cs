namespace Fernwick;

/// A sign that opens by itself now and then: the basket, the ladder, the parade. They take turns.
public interface IForcedOffer
{
    ContentsOpenType Type { get; }

    /// It has not been seen for long enough, and the player could pay for it.
    bool IsDue(PlayerView player);
    void OpenByItself();
}
