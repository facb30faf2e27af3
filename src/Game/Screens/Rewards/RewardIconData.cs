namespace Fernwick;

/// The pictures of rewards, and what is said about them.
public sealed class RewardIconData
{
    /// One look of some kinds of rewards.
    public sealed class Icon
    {
        public List<RewardIconType> Types { get; init; } = [];

        /// The least amount that looks so, or the least seconds.
        public int From { get; init; }
        public Picture Picture { get; init; } = Picture.Get("icons/gift");

        /// It lasts a while, and the picture doesn't say so.
        public bool NeedsClock { get; init; }

        /// Lines of a bubble. They may name the amount or the time.
        public List<string> TextIDs { get; init; } = [];
    }

    readonly List<Icon> _icons = [];

    /// One set for all screens. A theme may have its own.
    static RewardIconData Current => Asset.Get<RewardIconData>("Misc/RewardIcon/Big");

    public static Icon GetIcon(RewardIconType type, int countOrSec)
    {
        var found = Current._icons.Where(icon => icon.From <= countOrSec && icon.Types.Contains(type)).MaxBy(static icon => icon.From);
        if (found is null) Log.Error("UI", $"Not found icon. RewardIconType : {type}");
        return found ?? new();
    }
}
