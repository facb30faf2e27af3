using Fernwick;

namespace Game.Tests;

/// <summary>The calendar that the game ships, day by day.</summary>
public sealed class SeasonYearTests : IDisposable
{
    const int Year = 2028;

    readonly RuleWorld _world = new RuleWorld().WithPlayer(new() { userID = "guest2", level = 100, levelGroupID = 1, useReleaseLevel = true,
        nextMissionUID = 1, surplusLifeDataList = [], surplusTicketDataList = [] });

    public void Dispose() => _world.Dispose();

    static SeasonManager Events => Global.SeasonManager;

    void Ask(ProtocolID id, ASeasonEvent season, int order = 0) => Global.UpdatePlayer(_world.Ask<ASeasonProtocol.ResponseParam>(id,
        id == ProtocolID.PurchaseContentEvent
        ? new Protocol_PurchaseContentEvent.RequestParam { seasonID = season.ID, startTicks = season.StartTicks, order = order }
            : new ASeasonProtocol.RequestParam { seasonID = season.ID, startTicks = season.StartTicks }).record!);

    /// <summary>Takes all prizes of an event.</summary>
    void Win(ASeasonEvent season)
    {
        var seasonData = RuleWorld.Record.GetContentEventData(season.ID)!;
        seasonData.currentObjectiveCount = 100;
        foreach (var mission in seasonData.missionDataList) mission.progress = 10000;
        if (season is SeasonPicture picture) foreach (var frame in picture.WrappedFrames.ToArray())
            Ask(ProtocolID.PurchaseContentEvent, season, frame.order);
        else for (var i = 0; i < 6; i++) Ask(i < 5 ? ProtocolID.GetRewardContentEvent : ProtocolID.GetFinalRewardContentEvent, season);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Each_event_of_a_year_comes_and_goes_whether_it_is_won_or_missed(bool wins)
    {
        // Each present is worth one coin here.
        var rewards = DataManager.I.GetDatas<GameRewardData>();
        _world.With([.. rewards.Select(static row => new GameRewardData { ID = row.ID, gold = 1 })]);
        Global.UpdatePlayer(RuleWorld.Record);
        var seen = new List<int>();
        for (_world.Now = FirstDay(Year).AddHours(9); _world.Now < FirstDay(Year + 1); _world.Now = _world.Now.AddDays(1))
        {
            Events.Refresh(_world.Now);
            var seasons = Events.Activated.Where(static season => season is not EncorePicture).ToArray();
            Assert.True(seasons.Length <= 1);
            foreach (var season in seasons)
            {
                Assert.True(season.IsInTime(_world.Now));
                if (season.IsStarted) continue;
                Ask(ProtocolID.StartContentEvent, season);
                seen.Add(season.ID);
                if (wins) Win(season);
                Assert.Equal(wins || season is SeasonDecoration ? 0 : 1, season.RewardCount);
            }
        }
        Assert.Equal(EventsOf(Year).Select(static row => row.ID), seen);
        // 6 decorations with a present for each part and one at the end, and 20 pictures of three parts.
        Assert.Equal(wins ? 6 * 6 + 20 * 3 : 0, RuleWorld.Record.GetCoin());
    }

    static IEnumerable<ContentsEventData> EventsOf(int year) =>
        DataManager.I.GetDatas<ContentsEventData>().Where(row => row.startYear == year)
            .OrderBy(static row => row.GetStartTime());

    static DateTime FirstDay(int year) => DateTime.SpecifyKind(EventsOf(year).First().GetStartTime(), DateTimeKind.Utc);

    /// <summary>A picture is there for longer than eight days, so a few weak days don't cost its last part.</summary>
    [Fact]
    public void A_picture_can_be_won_in_eight_days_at_its_usual_pace() =>
        Assert.All(DataManager.I.GetDatas<ContentsEventFrameDealData>().Where(static row => row.paceWinCount > 0),
            static row => Assert.InRange(row.winCount, 0, row.paceWinCount / 4f * 8));

    /// <summary>Feats are combos, candy wheels, and hits by power-ups.
    /// Leaves out the weeks in which left moves count as pieces: their tasks only ask for pieces.</summary>
    [Fact]
    public void Fair_tasks_of_a_week_are_all_different_and_two_are_feats() =>
        Assert.All(DataManager.I.GetAllBasicMissionDataList().Where(static row => row.moveCountWeight == 0), static row =>
        {
            var types = BasicMissionRules.GetMissionsOfChain(row).ConvertAll(static mission => mission.GetMissionTypeData()!);
            Assert.Equal(5, types.Distinct().Count());
            Assert.True(types.Count(static type => type.missionGroup == MissionGroupType.Combo || type.missionType == MissionType.PowerUp_Color
                || type.missionAchieveMethod == MissionAchieveMethod.DestroyElementByPowerUp) >= 2);
        });

    /// <summary>The last part of a decoration comes with its grand prize.</summary>
    [Fact]
    public void Parts_sold_in_the_gallery_cost_more_coins_than_they_bring()
    {
        var price = ConstDataManager.I.Data.galleryPartCoinPrice;
        Assert.All(DataManager.I.GetDatas<ContentsEventSequenceData>(),
            step => Assert.True(CoinsOf(DataManager.I.GetMissionData(step.missionID)!.rewardID) + CoinsOf(step.finalRewardID) < price));
        Assert.All(DataManager.I.GetDatas<ContentsEventFrameDealData>(),
            frame => Assert.True(CoinsOf(frame.rewardID) < price));

        static int CoinsOf(int rewardID) => DataManager.I.GetRewardData(rewardID)?.gold ?? 0;
    }

    [Fact]
    public void A_part_that_was_bought_belongs_to_the_picture_of_this_year()
    {
        _world.With(new ContentsEventFrameDealData { ID = 1, order = 2, iapID = 1 });
        foreach (var id in new[] { 2601, 2801 }) RuleWorld.Record.CreateContentEventData(id, ContentsOpenType.SeasonPackage, 1);
        _world.Ask<Protocol_PurchaseShopItem.ResponseParam>(ProtocolID.PurchaseShopItem,
            new Protocol_PurchaseShopItem.RequestParam { productID = DataManager.I.GetIAPData(1)!.productID, transactionID = "1" });
        Assert.Equal((0, 1),
            (RuleWorld.Record.GetContentEventData(2601)!.frameOrderList.Count,
            RuleWorld.Record.GetContentEventData(2801)!.frameOrderList.Count));
    }

    /// <summary>Without the row of its event, a thing that the player has won disappears from the fair.</summary>
    [Fact]
    public void The_calendar_keeps_the_events_of_past_years() => Assert.NotNull(DataManager.I.GetContentsEventData(2601));

    [Fact]
    public void The_calendar_is_full_for_ten_years_and_every_event_has_its_pictures()
    {
        var all = DataManager.I.GetDatas<ContentsEventData>();
        Assert.All(all.Where(static row => row.IsSmall), static row => Assert.True(Picture.Exists($"events/{row.folder}/1"), row.folder));
        var rows = Array.FindAll(all, static row => !row.IsSmall);
        Assert.True(rows.Max(static row => row.startYear) - rows.Min(static row => row.startYear) >= 9);
        Assert.All(rows, static row =>
        {
            string[] names = row.IsFrameDeal ? ["picture", "icon"] : ["stage", "1", "2", "3", "4", "5"];
            Assert.All(names, name => Assert.True(Picture.Exists($"events/{row.folder}/{name}"), $"{row.ID}: events/{row.folder}/{name}"));
        });
        // Events begin on a Monday, with one day between them. Only the picture of New Year's Eve has a fixed day, and hangs beside a decoration.
        var days = rows.OrderBy(static row => row.GetStartTime()).ToArray();
        Assert.All(days.Zip(days.Skip(1)), static pair =>
        {
            var isOnItsDay = pair.Second.startMonth == 12 && pair.Second.startDay == 31;
            var gap = pair.Second.GetStartTime() - pair.First.GetEndTime();
            Assert.True(isOnItsDay ? pair.First.IsDecoration && !pair.Second.IsDecoration
                : gap.TotalDays == 1 && pair.Second.GetStartTime().DayOfWeek == DayOfWeek.Monday, $"{pair.Second.ID}");
        });
        Assert.Equal(26, EventsOf(Year).Count());
    }
}
