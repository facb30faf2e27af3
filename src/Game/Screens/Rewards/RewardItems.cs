namespace Fernwick;

/// <summary>Lists what is in a reward, as screens show it.</summary>
public static partial class RewardItems
{
    static readonly RewardIconType[] _common = [RewardIconType.Energy, RewardIconType.SurplusLife, RewardIconType.Coin];

    /// <summary>Puts coins and other common things last.</summary>
    public static IEnumerable<RewardItem> RarestFirst(IEnumerable<RewardItem> items) =>
        items.OrderBy(static item => Array.IndexOf(_common, item.Type));

    /// <summary>Adds the parts of a picture that are in the reward.</summary>
    static partial void AddPicture(GameRewardData reward, List<RewardItem> items);

    /// <summary>Returns the parts of a reward, as the player would get them now.</summary>
    public static List<RewardItem> GetRewardIconResultList(GameRewardData reward) => ItemsIn(Global.Player?.ToGet(reward) ?? reward);

    /// <summary>Returns the parts of a reward that was given already, balances first.</summary>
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

    /// <summary>Returns null for types that are never shown.</summary>
    static RewardIconType? TypeOf(TimeBasedItemType type) => type switch
    {
        TimeBasedItemType.StarPath => null,
        TimeBasedItemType.Ticket => RewardIconType.TimeBasedItem_Ticket,
        _ => RewardIconType.TimeBasedItem_PrePlayBoosterLine + (type - TimeBasedItemType.PrePlayBoosterLine),
    };
}
