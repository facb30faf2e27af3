namespace Fernwick;

/// <summary>The banner at the fair with the time that is left of double time.</summary>
public interface IHotTimeBanner
{
    /// <summary>True if nothing covers the banner.</summary>
    bool IsSeen { get; }

    /// <summary>Shows how the player gets double time. The banner changes only after that.</summary>
    IEnumerator<Wait> Celebrate(GameRewardData reward);
}
