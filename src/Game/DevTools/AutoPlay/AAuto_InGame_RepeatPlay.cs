namespace Fernwick;

/// <summary>Starts the next level, or the same one again, when a level has ended.</summary>
public abstract class AAuto_InGame_RepeatPlay : AAuto
{
    /// <summary>Seconds after which a level counts as stuck.</summary>
    protected const double LongestPlayTime = 1800;

    /// <summary>Number of times that `Auto_InGame_RepeatPlay` plays its level. Below 1: no limit.</summary>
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
