namespace Fernwick;

/// Starts the next level when one has ended, so many times.
public abstract class AAuto_InGame_RepeatPlay : AAuto
{
    /// Seconds. Whoever needs longer for a level is stuck.
    protected const double LongestPlayTime = 1800;

    /// Below 1: without end.
    public int MaxCount { get; private set; }

    public void SetMaxCount(int maxCount) => MaxCount = maxCount;

    protected override void OnAwake() => World.Set(this);

    protected override void OnDestroy()
    {
        if (World.Find<AAuto_InGame_RepeatPlay>() == this) World.Set<AAuto_InGame_RepeatPlay>(null);
        base.OnDestroy();
    }

    protected static string Mark(string text, bool trouble) => trouble ? $"<color=red>{text}</color>" : text;
}
