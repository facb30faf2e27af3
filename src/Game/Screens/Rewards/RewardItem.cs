using System.Globalization;

namespace Fernwick;

/// <summary>A part of a reward as it is shown: its kind, and how many or for how long.</summary>
public readonly record struct RewardItem(RewardIconType Type, int Count, int Seconds = 0)
{
    readonly RewardIconData.Icon? _look = null;
    readonly Picture? _picture = null;
    readonly string? _amount = null;

    /// <summary>An item with a picture and a text of its own, for things that are no reward but look like one.</summary>
    public RewardItem(Picture icon, string amount) : this(RewardIconType.None, 0) => (_look, _amount) = (new() { Picture = icon }, amount);

    /// <summary>A reward with a picture of its own, such as a part of a picture.</summary>
    public RewardItem(RewardIconType type, Picture icon, string amount) : this(type, 0) => (_picture, _amount) = (icon, amount);

    RewardIconData.Icon Look => _look ?? RewardIconData.GetIcon(Type, Math.Max(Count, Seconds));

    public Picture Icon => _picture ?? Look.Picture;

    /// <summary>The balance that the item adds to, or `None`.</summary>
    public CurrencyType Currency => Type switch
    {
        RewardIconType.Coin => CurrencyType.Coin,
        RewardIconType.Life or RewardIconType.SurplusLife => CurrencyType.Life,
        RewardIconType.Ticket or RewardIconType.SurplusTicket => CurrencyType.Ticket,
        RewardIconType.Energy => CurrencyType.Energy,
        _ => CurrencyType.None,
    };

    /// <summary>True if the item comes in a letter, and so changes no counter.</summary>
    public bool IsForInbox => Type is RewardIconType.SurplusLife or RewardIconType.SurplusTicket;

    /// <summary>Text that says where the player finds an item that no counter shows; else empty.</summary>
    public string Place
    {
        get => field ?? (IsForInbox ? StringDataManager.I.GetString(Type == RewardIconType.SurplusLife ? "reward.life_in_inbox" : "reward.in_inbox")
            : "");
        init;
    }

    /// <summary>First type of each group of power-ups to take along: owned, free, free for a video, free for a limited time. Each group has the same
    /// three power-ups. The four boosters have the same groups, except the one for a video.</summary>
    static readonly RewardIconType[] _firstPowerUps = [RewardIconType.PrePlayBooster_Line, RewardIconType.FreePrePlayBooster_Line,
        RewardIconType.VideoRewardedPrePlayBooster_Line, RewardIconType.TimeBasedItem_PrePlayBoosterLine];
    static readonly RewardIconType[] _firstBoosters =
        [RewardIconType.Booster_Dart, RewardIconType.FreeBooster_Dart, RewardIconType.TimeBasedItem_BoosterDart];

    /// <summary>Content that must be open before the player can use the item.</summary>
    public ContentsOpenType Opens
    {
        get
        {
            foreach (var first in _firstPowerUps) if (Type - first is >= 0 and < 3) return ContentsOpenType.PrePlayBooster;
            foreach (var first in _firstBoosters)
                if (Type - first is >= 0 and < 4 and var place) return BoosterIDs.BoosterIDToContentsOpenType(BoosterIDs.Dart + place);
            return Type == RewardIconType.TimeBasedItem_FreeBingoRefresh ? ContentsOpenType.Bingo : ContentsOpenType.None;
        }
    }

    public bool IsLocked => Opens != ContentsOpenType.None && Global.Player?.IsOpenContents(Opens) is false;

    public bool NeedsClock => Look.NeedsClock;

    public string Amount => _amount ?? (Seconds > 0
        ? Formats.GetRemainingTimeFormatInDoubleScore(Seconds * TimeSpan.TicksPerSecond)
        : Count.ToString("#,0", World.Current.Find<NumberFormatInfo>()));

    /// <summary>Text that says what the item is good for.</summary>
    public string Description
    {
        get
        {
            var (amount, place) = (Amount, Place);
            return string.Join('\n', Look.TextIDs.Select(id => StringDataManager.I.GetString(id, amount, place)));
        }
    }

    /// <summary>Name of the item. If the item lasts for a time, its whole description.</summary>
    public string Name => Seconds > 0 ? Description : Type == RewardIconType.PicturePart ? Place : Description.Split('\n')[0];

    public RewardItem Times(int multiCount) => this with { Count = Count * multiCount, Seconds = Seconds * multiCount };
}
