using Fernwick;

namespace Game.Tests;

/// <summary>Visits the fair once a day for weeks, as a player who takes everything that is offered. More `Malice` adds weeks.</summary>
public sealed class DailyVisitTests
{
    static readonly TimeZoneInfo _home = TimeZoneInfo.FindSystemTimeZoneById("Europe/Berlin");

    [Fact]
    public void Every_day_brings_its_gifts_and_no_coin_is_lost_or_paid_twice()
    {
        // Summer time begins during these days.
        var clock = new MovedClock(new(2027, 3, 19, 12, 0, 0), _home);
        using var visitor = new Collector(clock);
        visitor.Enter();
        visitor.Opened += visitor.CountCoinsOfReward;
        visitor.GoTo(40);
        var coins = Visitor.Player.GetCoin();
        for (var day = 0; day < Malice.Times(18); day++)
        {
            // Come at another time each day.
            clock.Now = TimeZoneInfo.ConvertTimeToUtc(new DateTime(2027, 3, 20).AddDays(day).AddMinutes(10 + day * 331 % 1420), _home);
            // In the first week the player uses up all energy each day. After that, energy piles up.
            if (day < 7) Visitor.ChangeRecord(static record => record.AddEnergy_Rewarded(-record.GetEnergy()));
            var bonus = Visitor.Player.LastObtainedDailyBonusID;
            visitor.PlayALevel();
            // Finish the fair task, because a win alone does nothing for it. Do so at the second arrival: the first one of a day has enough to show.
            if (day % 2 == 1) Visitor.Fulfil(static record => record.basicMissionData.currentMissionData!);
            visitor.PlayALevel();
            Assert.Equal(bonus % DataManager.I.GetAllDailyBonusDataList().Count + 1, Visitor.Player.LastObtainedDailyBonusID);
            Assert.Equal(coins + visitor.CoinsShown, Visitor.Player.GetCoin());
        }
        Assert.Empty(visitor.Errors);
        // All prizes of the fair tasks may have been paid without their popup.
        foreach (var popup in (ReadOnlySpan<PopupID>)[PopupID.DailyBonus, PopupID.SingleQuest, PopupID.BingoMission, PopupID.NeverEndingParade,
            PopupID.Reward])
            Assert.Contains(popup, visitor.Seen);
        // The first fair task may be done before its turn to be introduced.
        Assert.Contains(visitor.Seen, static popup => popup is PopupID.BasicMissionPlay or PopupID.BasicMissionOnGoing);
    }

    sealed class Collector(TimeProvider clock) : Visitor(clock: clock)
    {
        public HashSet<PopupID> Seen { get; } = [];

        /// <summary>Coins that the game has shown to the player, in popups and in the line of gains.</summary>
        public int CoinsShown { get; private set; }
        UIGains? _read;

        public void PlayALevel()
        {
            StartLevel();
            WinLevel(8);
            LeaveResult(goesHome: true);
        }

        protected override void Step()
        {
            base.Step();
            if (World.Root.Find<UIGains>(false) is var line && line == _read) return;
            _read = line;
            foreach (var icon in line?.Node.FindAll<UIRewardIcon>(false) ?? [])
                if (icon.Item.Icon == Picture.Get("ui/coin")) CoinsShown += int.Parse(icon.Item.Amount);
        }

        /// <summary>Some coins fly off at once from where they were claimed.</summary>
        public void CountCoinsOfReward(PopupID popup)
        {
            if (popup != PopupID.Reward) return;
            Seen.Add(popup);
            foreach (var icon in PopupManager.I.GetPopupData(popup)!.Popup!.Node.FindAll<UIRewardIcon>(false))
                if (icon.Item.Type == RewardIconType.Coin) CoinsShown += icon.Item.Count;
        }

        protected override void Answer(PopupData popup)
        {
            Seen.Add(popup.PopupID);
            base.Answer(popup);
        }
    }
}
