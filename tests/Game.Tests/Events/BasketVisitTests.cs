using Fernwick;

namespace Game.Tests;

public sealed class BasketVisitTests
{
    [Fact]
    public void A_half_full_basket_of_last_week_makes_room_for_the_new_one()
    {
        var calendar = new MovedClock(new(2027, 1, 7, 12, 0, 0));
        using var visitor = new Visitor(clock: calendar);
        visitor.Enter();
        visitor.GoTo(40, ContentsOpenType.BasicMission);
        visitor.Until(static () => Visitor.Popup == PopupID.BasicMissionPlay);
        visitor.LookAround();

        var record = FakeServer.I.LoadServerUserData(NetworkCommon.MakeServerUserDataKey(Global.UserInfo!.ID))!;
        var old = record.basicMissionData.UID;
        record.basicMissionData.currentMissionData!.progress = 1;
        calendar.Now = calendar.Now.AddDays(1);
        visitor.GoTo(40);
        visitor.Until(static () => Visitor.Popup == PopupID.BasicMissionPlay);
        Assert.Equal((old + 1, 0), (Visitor.Player.BasicMissionInfo.UID, Visitor.Player.BasicMissionInfo.currentMissionData!.progress));
        Assert.Empty(visitor.Errors);
    }
}
