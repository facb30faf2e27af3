using Fernwick;

namespace Game.Tests;

/// <summary>Prizes that are in sight long before they are won.</summary>
public sealed class PrizesAheadVisitTests
{
    /// <summary>Only later prizes bring coins in place of things that the player has plenty of.</summary>
    [Fact]
    public void A_prize_that_was_shown_stays_the_same_until_it_is_won()
    {
        var calendar = new MovedClock(new(2027, 1, 6, 12, 0, 0));
        using var visitor = new Visitor(clock: calendar);
        visitor.Enter();
        visitor.GoTo(60);
        visitor.LookAround();
        var shown = Look();
        Own(9);
        Assert.Equal(shown, Look());

        calendar.Now = calendar.Now.AddDays(8);
        Visitor.ChangeRecord(static record =>
        {
            record.bingoMissionData = null;
            Refillable.Energy.Add(record, ConstDataManager.I.Data.plentyOfEnergy);
            FairEvents.PassTime(record, new(GameTimeManager.UtcNow, record.level));
        });
        shown = Look();
        var player = Visitor.Player.Record;
        int[][] events =
        [
            [.. player.grandCarnivalPlayData!.stageDataList.SelectMany(static stage => stage.levelDataList).Select(static level => level.rewardID)],
            [.. ParadeRules.GetWagons(player).Select(static wagon => wagon.goodsID)],
            [.. player.bingoMissionData!.missionDataList!.Select(BingoRules.GetRewardID), .. ConstDataManager.I.Data.bingoLineRewardList],
        ];
        Assert.All(events, prizes => Assert.NotEmpty(prizes.Intersect(player.heapsInPrizes.Select(static heap => heap.rewardID))));
        Own(0);
        Assert.Equal(shown, Look());
        Assert.Empty(visitor.Errors);

        static List<string> Look() => [.. DataManager.I.GetDatas<GameRewardData>()
            .Select(static row => string.Join(", ", RewardItems.GetRewardIconResultList(row).Select(static item => $"{item.Type} {item.Amount}")))];

        static void Own(int count) => Visitor.ChangeRecord(record =>
        {
            var stock = record.rewardedUserAssetData;
            foreach (var type in (PrePlayBoosterType[])[PrePlayBoosterType.Line, PrePlayBoosterType.Area, PrePlayBoosterType.Color])
                stock.AddPrePlayBoosterCount(type, count - record.GetPrePlayBoosterCount(type));
            for (var id = BoosterIDs.Dart; id < BoosterIDs.Dart + 4; id++) stock.AddBoosterCount(id, count - record.GetBoosterCount(id));
        });
    }
}
