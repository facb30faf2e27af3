using System.Globalization;

namespace Fernwick;

/// A part of a reward as it is shown: what it is, and how many of it or for how long.
public readonly record struct RewardItem(RewardIconType Type, int Count, int Seconds = 0)
{
    readonly RewardIconData.Icon? _look = null;
    readonly Picture? _picture = null;
    readonly string? _amount = null;

    /// Something else that is shown like a reward.
    public RewardItem(Picture icon, string amount) : this(RewardIconType.None, 0) => (_look, _amount) = (new() { Picture = icon }, amount);

    /// One that looks different each time.
    public RewardItem(RewardIconType type, Picture icon, string amount) : this(type, 0) => (_picture, _amount) = (icon, amount);

    RewardIconData.Icon Look => _look ?? RewardIconData.GetIcon(Type, Math.Max(Count, Seconds));

    public Picture Icon => _picture ?? Look.Picture;

    /// The balance that it adds to, if it is one.
    public CurrencyType Currency => Type switch
    {
        RewardIconType.Coin => CurrencyType.Coin,
        RewardIconType.Life or RewardIconType.SurplusLife => CurrencyType.Life,
        RewardIconType.Ticket or RewardIconType.SurplusTicket => CurrencyType.Ticket,
        RewardIconType.Energy => CurrencyType.Energy,
        _ => CurrencyType.None,
    };

    /// It comes with a letter, and no counter moves.
    public bool IsForInbox => Type is RewardIconType.SurplusLife or RewardIconType.SurplusTicket;

    /// In words, where the player finds it if no counter shows it.
    public string Place
    {
        get => field ?? (IsForInbox ? StringDataManager.I.GetString(Type == RewardIconType.SurplusLife ? "reward.life_in_inbox" : "reward.in_inbox")
            : "");
        init;
    }

    /// Power-ups to take along come in threes, boosters in fours: owned, free, for a film, and for a time.
    static readonly RewardIconType[] firstPowerUps = [RewardIconType.PrePlayBooster_Line, RewardIconType.FreePrePlayBooster_Line,
        RewardIconType.VideoRewardedPrePlayBooster_Line, RewardIconType.TimeBasedItem_PrePlayBoosterLine];
    static readonly RewardIconType[] firstBoosters =
        [RewardIconType.Booster_Dart, RewardIconType.FreeBooster_Dart, RewardIconType.TimeBasedItem_BoosterDart];

    /// What has to be open before it is of any use.
    public ContentsOpenType Opens
    {
        get
        {
            foreach (var first in firstPowerUps) if (Type - first is >= 0 and < 3) return ContentsOpenType.PrePlayBooster;
            foreach (var first in firstBoosters)
                if (Type - first is >= 0 and < 4 and var place) return BoosterIDs.BoosterIDToContentsOpenType(BoosterIDs.DART + place);
            return Type == RewardIconType.TimeBasedItem_FreeBingoRefresh ? ContentsOpenType.Bingo : ContentsOpenType.None;
        }
    }

    public bool IsLocked => Opens != ContentsOpenType.None && Global.Player?.IsOpenContents(Opens) is false;

    public bool NeedsClock => Look.NeedsClock;

    public string Amount => _amount ?? (Seconds > 0
        ? Formats.GetRemainingTimeFormatInDoubleScore(Seconds * TimeSpan.TicksPerSecond)
        : Count.ToString("#,0", World.Current.Find<NumberFormatInfo>()));

    /// What it is good for.
    public string Description
    {
        get
        {
            var (amount, place) = (Amount, Place);
            return string.Join('\n', Look.TextIDs.Select(id => StringDataManager.I.GetString(id, amount, place)));
        }
    }

    /// What it is called, and what time it is good for.
    public string Name => Seconds > 0 ? Description : Type == RewardIconType.PicturePart ? Place : Description.Split('\n')[0];

    public RewardItem Times(int multiCount) => this with { Count = Count * multiCount, Seconds = Seconds * multiCount };
}

/// What is in a reward, as screens show it.
public static partial class RewardItems
{
    static readonly RewardIconType[] common = [RewardIconType.Energy, RewardIconType.SurplusLife, RewardIconType.Coin];

    /// Coins, which nearly everything brings, come after the rest.
    public static IEnumerable<RewardItem> RarestFirst(IEnumerable<RewardItem> items) =>
        items.OrderBy(static item => Array.IndexOf(common, item.Type));

    /// The parts that it brings of one.
    static partial void AddPicture(GameRewardData reward, List<RewardItem> items);

    /// Everything in a reward, as the player would get it now.
    public static List<RewardItem> GetRewardIconResultList(GameRewardData reward) => ItemsIn(Global.Player?.ToGet(reward) ?? reward);

    /// Everything in one that was paid, balances first.
    public static List<RewardItem> ItemsIn(GameRewardData reward)
    {
        var items = new List<RewardItem>();
        Add(RewardIconType.Coin, reward.gold);
        Add(RewardIconType.Life, reward.heart);
        Add(RewardIconType.SurplusLife, reward.surplusHeart);
        Add(RewardIconType.Ticket, reward.ticket);
        Add(RewardIconType.SurplusTicket, reward.surplusTicket);
        Add(RewardIconType.Energy, reward.energy);
        AddPicture(reward, items);
        AddPrePlayBoosters(RewardIconType.PrePlayBooster_Line, reward.prePlayBoosterTypes, reward.prePlayBoosterCounts);
        AddBoosters(RewardIconType.Booster_Dart, reward.boosterIDs, reward.boosterCounts);
        for (var i = 0; i < reward.timeBasedItemTypes.Length; i++)
            if (TypeOf(reward.timeBasedItemTypes[i]) is { } type) items.Add(new(type, 0, reward.timeBasedItemDurationInSeconds[i]));
        AddPrePlayBoosters(RewardIconType.FreePrePlayBooster_Line, reward.freePrePlayBoosterTypes, reward.freePrePlayBoosterCounts);
        AddBoosters(RewardIconType.FreeBooster_Dart, reward.freeBoosterIDs, reward.freeBoosterCounts);
        AddPrePlayBoosters(RewardIconType.VideoRewardedPrePlayBooster_Line, reward.videoRewardedPrePlayBoosterTypes,
            reward.videoRewardedPrePlayBoosterCounts);
        return items;

        void Add(RewardIconType type, int count)
        {
            if (count > 0) items.Add(new(type, count));
        }

        void AddPrePlayBoosters(RewardIconType first, PrePlayBoosterType[] types, int[] counts)
        {
            for (var i = 0; i < types.Length; i++) items.Add(new(first + (types[i] - PrePlayBoosterType.Line), counts[i]));
        }

        void AddBoosters(RewardIconType first, int[] ids, int[] counts)
        {
            for (var i = 0; i < ids.Length; i++) items.Add(new(first + (ids[i] - 1), counts[i]));
        }
    }

    /// None for what nobody sees.
    static RewardIconType? TypeOf(TimeBasedItemType type) => type switch
    {
        TimeBasedItemType.StarPath => null,
        TimeBasedItemType.Ticket => RewardIconType.TimeBasedItem_Ticket,
        _ => RewardIconType.TimeBasedItem_PrePlayBoosterLine + (type - TimeBasedItemType.PrePlayBoosterLine),
    };
}
