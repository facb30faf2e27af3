using System.Globalization;
using Fernwick;

namespace Game.Tests;

/// A month at the fair, a visit a day, by somebody who takes everything that is offered.
public sealed class ThirtyDaysTests
{
    static readonly TimeZoneInfo home = TimeZoneInfo.FindSystemTimeZoneById("Europe/Berlin");

    readonly SortedDictionary<PopupID, int> seen = [];

    /// What rewards have shown, and what levels have brought.
    int coinsShown;

    [Fact]
    public void Every_day_brings_its_gifts_and_no_coin_is_lost_or_paid_twice()
    {
        using var visitor = new Visitor();
        // Summer time begins on the way.
        var clock = new MovedClock(new(2027, 3, 9, 12, 0, 0, DateTimeKind.Utc), home);
        visitor.World.Set<TimeProvider>(clock);
        visitor.EnterTheFair();
        visitor.GoTo(40);
        var coins = Visitor.Player.GetCoin();
        for (var day = 0; day < 30; day++)
        {
            // Now early, now late.
            clock.Now = TimeZoneInfo.ConvertTimeToUtc(new DateTime(2027, 3, 10).AddDays(day).AddMinutes(10 + day * 331 % 1420), home);
            var bonus = Visitor.Player.LastObtainedDailyBonusID;
            for (var level = 0; level < 2; level++) PlayALevel(visitor);
            Assert.Equal(bonus % 7 + 1, Visitor.Player.LastObtainedDailyBonusID);
            Assert.Equal(coins + coinsShown, Visitor.Player.GetCoin());
        }
        Assert.Empty(visitor.Errors);
        foreach (var popup in (ReadOnlySpan<PopupID>)[PopupID.DailyBonus, PopupID.SingleQuest, PopupID.BasicMissionPlay, PopupID.BasicMissionOnGoing, PopupID.BingoMission, PopupID.NeverEndingParade, PopupID.Reward])
            Assert.Contains(popup, seen.Keys);
    }

    void PlayALevel(Visitor visitor)
    {
        LookAround(visitor);
        visitor.Tap("play");
        visitor.Tap("play");
        visitor.Until(() => Visitor.Page == PageID.InGame && visitor.Level.State == InGameState.Play);
        for (var i = 0; i < 8; i++) visitor.TapBoard();
        visitor.Level.ResultEvaluator.ForceClear = true;
        visitor.PlayToTheEnd();
        visitor.Until(() => visitor.World.Root.FindAll<UIResult>(false).Count > 0);
        coinsShown += Visitor.Player.RemainObtainedCoin;
        visitor.Tap(new Vector2(20, 20));
        visitor.Tap("next");
        LookAround(visitor);
    }

    /// Takes all there is, until the fair has nothing more to say.
    void LookAround(Visitor visitor)
    {
        for (var quiet = 0; quiet < 5;)
        {
            visitor.Until(static () => Visitor.Page == PageID.NewLobby && !UIManager.IsDimmerEnabled());
            visitor.Wait(0.1f);
            if (Visitor.Popup == PopupID.None)
            {
                quiet++;
                continue;
            }
            quiet = 0;
            visitor.Wait(0.4f);
            Answer(visitor, Visitor.Popup);
        }
    }

    void Answer(Visitor visitor, PopupID popup)
    {
        seen[popup] = seen.GetValueOrDefault(popup) + 1;
        var data = PageManager.I.GetCurrPageData()!.GetCurrPopupData();
        if (popup == PopupID.Reward) coinsShown += visitor.World.Root.FindAll<UIReward>(false).Single().Node.FindAll<UIRewardIcon>(false).Where(static icon => icon.Item.Currency == CurrencyType.Coin).Sum(static icon => int.Parse(icon.Item.Count, CultureInfo.InvariantCulture));
        if (popup == PopupID.BingoMission && Visitor.Player.BingoMissionInfo is { } bingo && !bingo.IsBingoMissionRewardedMax() && bingo.GetPlayingMissionData() is not { isRewarded: false })
        {
            var open = visitor.World.Root.FindAll<UIBingoMissionBoardCell>(false).Find(static cell => !cell.Mission.isRewarded && !cell.Mission.IsAchieved());
            visitor.Tap(open!.Node.Rect!.WorldBox.Center);
            visitor.Tap("select");
            visitor.Wait(0.3f);
            return;
        }
        var answer = ((string[])["claim", "take", "yes"]).FirstOrDefault(visitor.Sees);
        if (answer is not null) visitor.Tap(answer);
        else visitor.Press(Key.Escape);
        visitor.Until(() => PageManager.I.GetCurrPageData()!.GetCurrPopupData() != data);
    }
}
