namespace Fernwick;

/// The banner at the fair with the time that is left of double time.
public interface IHotTimeBanner
{
    /// True if nothing covers the banner.
    bool IsSeen { get; }

    /// Shows how the player gets double time. The banner changes only after that.
    IEnumerator<Wait> Celebrate(GameRewardData reward);
}
