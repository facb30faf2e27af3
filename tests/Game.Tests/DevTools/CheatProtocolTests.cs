using Fernwick;

namespace Game.Tests;

public class CheatProtocolTests
{
    static ProtocolErrorCode Cheat(RuleWorld world, string line) =>
        world.Ask<AResponseParam>(ProtocolID.Cheat, new Protocol_Cheat.RequestParam { cheat = line }).errorCode;

    [Theory]
    [InlineData("SetGold 500", true)]
    [InlineData("  setgold 500 999 ", true)]
    [InlineData("setgold  500", false)]
    [InlineData("setgold", false)]
    [InlineData("setgold 5e2", false)]
    [InlineData("", false)]
    [InlineData("fly", false)]
    [InlineData("setbooster 0 5", false)]
    [InlineData("setpreplaybooster line 3", false)]
    [InlineData("settimebaseditem heart 60", true)]
    [InlineData("settimebaseditem heart", false)]
    [InlineData("receivereward 1 2", false)]
    [InlineData("changelevel 0", false)]
    [InlineData("changelevel 99999", false)]
    [InlineData("changeepisode 99", false)]
    [InlineData("setallstararenaround 0", false)]
    [InlineData("setbingomissionachieved 9 9", false)]
    public void A_refused_cheat_changes_nothing(string line, bool isUnderstood)
    {
        using var world = new RuleWorld().WithPlayer(RichRecord.Make());
        // Send a request first: any request brings the refills that are due.
        Cheat(world, "nothing");
        var before = Json.ObjectToJson(RuleWorld.Record);
        Assert.Equal(isUnderstood ? ProtocolErrorCode.Success : ProtocolErrorCode.InvalidCheat, Cheat(world, line));
        Assert.Equal(isUnderstood, Json.ObjectToJson(RuleWorld.Record) != before);
    }

    [Theory]
    [InlineData(15, 10, 5)]
    [InlineData(3, 3, 0)]
    [InlineData(-7, 0, 0)]
    public void Setting_the_coins_lower_takes_bought_ones_last(int wanted, int bought, int won)
    {
        var record = RichRecord.Make();
        (record.purchasedUserAssetData.coin, record.rewardedUserAssetData.coin) = (10, 20);
        using var world = new RuleWorld().WithPlayer(record);
        Assert.Equal(ProtocolErrorCode.Success, Cheat(world, $"setgold {wanted}"));
        Assert.Equal((bought, won), (RuleWorld.Record.purchasedUserAssetData.coin, RuleWorld.Record.rewardedUserAssetData.coin));
    }

    [Fact]
    public void A_cheat_sets_a_mission_to_its_goal_or_some_steps_before_it()
    {
        using var world = new RuleWorld().WithPlayer(RichRecord.Make());
        Cheat(world, "refreshbingomission");
        Cheat(world, "setbingomissionachieved 1 2 -1");
        var cell = RuleWorld.Record.bingoMissionData!.GetMissionData(new(1, 2))!;
        var goal = DataManager.I.GetMissionData(cell.ID)!.missionGoalCount;
        Assert.Equal((goal - 1, false), (cell.progress, cell.isAchieved));
        Cheat(world, "setbingomissionachieved 1 2");
        cell = RuleWorld.Record.bingoMissionData!.GetMissionData(new(1, 2))!;
        Assert.Equal((goal, true), (cell.progress, cell.isAchieved));
    }
}
