namespace Fernwick;

/// The pictures of rewards, and their descriptions.
public sealed class RewardIconData
{
    /// Picture and description for some kinds of rewards.
    public sealed class Icon
    {
        public List<RewardIconType> Types { get; init; } = [];

        /// Smallest amount for this picture, or the shortest time in seconds.
        public int From { get; init; }
        public Picture Picture { get; init; } = Picture.Get("icons/gift");

        /// True if the reward lasts for a time and the picture doesn't show that.
        public bool NeedsClock { get; init; }

        /// IDs of the lines in the reward's bubble. The texts may contain the amount or the time.
        public List<string> TextIDs { get; init; } = [];
    }

    readonly List<Icon> _icons = [];

    /// Pictures for all screens, unless a season's theme has its own.
    static RewardIconData Current => Asset.Get<RewardIconData>("Misc/RewardIcon/Big");

    public static Icon GetIcon(RewardIconType type, int countOrSec)
    {
        var found = Current._icons.Where(icon => icon.From <= countOrSec && icon.Types.Contains(type)).MaxBy(static icon => icon.From);
        if (found is null) Log.Error("UI", $"Not found icon. RewardIconType : {type}");
        return found ?? new();
    }
}
