namespace Fernwick;

/// Where the fair shows how long levels still count more.
public interface IHotTimeBanner
{
    /// Nothing lies over it.
    bool IsSeen { get; }

    /// From now on the banner shows nothing new until this has ended.
    IEnumerator<Wait> Celebrate(GameRewardData reward);
}
