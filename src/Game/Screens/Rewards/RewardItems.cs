using System.Globalization;

namespace Fernwick;

/// A part of a reward as it is shown: its picture, and how many of it or for how long.
public readonly record struct RewardItem(Picture Icon, string Count, CurrencyType Currency = CurrencyType.None, bool IsTimed = false);

/// What is in a reward, as screens show it.
public static class RewardItems
{
    /// From how many coins on the next larger picture is shown.
    static readonly int[] coinSteps = [50, 150, 400, 1000, 3000];

    /// Everything in a reward, balances first.
    public static List<RewardItem> GetRewardIconResultList(GameRewardData reward)
    {
        reward = Global.Player?.ToGet(reward) ?? reward;
        var items = new List<RewardItem>();
        AddBalance(CurrencyType.Coin, PictureOfCoins(reward.gold), reward.gold);
        AddBalance(CurrencyType.Life, "ui/heart", reward.heart + reward.surplusHeart);
        var tickets = reward.ticket + reward.surplusTicket;
        AddBalance(CurrencyType.Ticket, tickets > 1 ? "rewards/ticket_bundle" : "ui/ticket", tickets);
        AddBalance(CurrencyType.Energy, reward.energy > 5 ? "rewards/energy_bundle" : "ui/energy", reward.energy);
        for (var i = 0; i < reward.prePlayBoosterTypes.Length; i++)
            Add(PrePlayBoosters.PictureOf(reward.prePlayBoosterTypes[i]), reward.prePlayBoosterCounts[i]);
        for (var i = 0; i < reward.boosterIDs.Length; i++) Add(PictureOfBooster(reward.boosterIDs[i]), reward.boosterCounts[i]);
        for (var i = 0; i < reward.timeBasedItemTypes.Length; i++) AddTimed(reward.timeBasedItemTypes[i], reward.timeBasedItemDurationInSeconds[i]);
        for (var i = 0; i < reward.freePrePlayBoosterTypes.Length; i++)
            Add(PrePlayBoosters.PictureOf(reward.freePrePlayBoosterTypes[i]), reward.freePrePlayBoosterCounts[i]);
        for (var i = 0; i < reward.freeBoosterIDs.Length; i++) Add(PictureOfBooster(reward.freeBoosterIDs[i]), reward.freeBoosterCounts[i]);
        for (var i = 0; i < reward.videoRewardedPrePlayBoosterTypes.Length; i++)
            Add(PrePlayBoosters.PictureOf(reward.videoRewardedPrePlayBoosterTypes[i]), reward.videoRewardedPrePlayBoosterCounts[i]);
        return items;

        void Add(Picture picture, int count) => items.Add(new(picture, $"{count}"));

        void AddBalance(CurrencyType currency, string picture, int count)
        {
            if (count > 0) items.Add(new(Picture.Get(picture), count.ToString("#,0", World.Current.Find<NumberFormatInfo>()), currency));
        }

        void AddTimed(TimeBasedItemType type, int seconds)
        {
            var (picture, hasClock) = PictureOf(type);
            var time = Formats.GetRemainingTimeFormatInDoubleScore(seconds * TimeSpan.TicksPerSecond);
            items.Add(new(Picture.Get(picture), time, IsTimed: !hasClock));
        }
    }

    /// More of them look like more.
    public static string PictureOfCoins(int count) => count < coinSteps[0] ? "ui/coin" : $"shop/coins_{coinSteps.Count(step => step <= count)}";

    static Picture PictureOfBooster(int id) => Picture.Get(DataManager.I.GetBoosterData(id)?.icon ?? "icons/gift");

    /// Some pictures have their clock on them.
    static (string picture, bool hasClock) PictureOf(TimeBasedItemType type) => type switch
    {
        TimeBasedItemType.PrePlayBoosterLine => ("rewards/unlimited_line", true),
        TimeBasedItemType.PrePlayBoosterArea => ("rewards/unlimited_area", true),
        TimeBasedItemType.PrePlayBoosterColor => ("rewards/unlimited_color", true),
        TimeBasedItemType.Heart => ("rewards/unlimited_hearts", true),
        >= TimeBasedItemType.BoosterDart and <= TimeBasedItemType.BoosterFortune =>
            (DataManager.I.GetBoosterData(type - TimeBasedItemType.BoosterDart + 1)?.icon ?? "rewards/unlimited_boosters", false),
        TimeBasedItemType.HotTime => ("rewards/hot_time", true),
        TimeBasedItemType.DoubleCardReward => ("icons/mission_chest", false),
        TimeBasedItemType.FreeBingoRefresh => ("icons/bingo", false),
        TimeBasedItemType.AddMaxLife3 => ("rewards/more_lives", true),
        TimeBasedItemType.Ticket => ("ui/ticket", false),
        _ => ("rewards/unlimited_boosters", true),
    };
}
