namespace Fernwick;

/// <summary>The pictures of rewards, and their descriptions.</summary>
public sealed class RewardIconData
{
    /// <summary>Picture and description for some kinds of rewards.</summary>
    public sealed class Icon
    {
        public List<RewardIconType> Types { get; init; } = [];

        /// <summary>Smallest amount for this picture, or the shortest time in seconds.</summary>
        public int From { get; init; }
        public Picture Picture { get; init; } = Picture.Get("icons/gift");

        /// <summary>True if the reward lasts for a time and the picture doesn't show that.</summary>
        public bool NeedsClock { get; init; }

        /// <summary>IDs of the lines in the reward's bubble. The texts may contain the amount or the time.</summary>
        public List<string> TextIDs { get; init; } = [];
    }

    readonly List<Icon> _icons = [];

    /// <summary>Pictures for all screens, unless a season's theme has its own.</summary>
    static RewardIconData Current => Asset.Get<RewardIconData>("Misc/RewardIcon/Big");

    public static Icon GetIcon(RewardIconType type, int countOrSec)
    {
        var found = Current._icons.Where(icon => icon.From <= countOrSec && icon.Types.Contains(type)).MaxBy(static icon => icon.From);
        if (found is null) Log.Error("UI", $"Not found icon. RewardIconType : {type}");
        return found ?? new();
    }
}
