using Fernwick;

namespace Game.Tests;

public sealed class InboxTests
{
    static ServerUserData Record => FakeServer.I.LoadServerUserData(NetworkCommon.MakeServerUserDataKey(Global.UserInfo!.ID))!;

    [Fact]
    public void Lives_without_room_wait_behind_the_full_counter()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        Record.AddLife_Rewarded(7);
        visitor.GoTo(7, ContentsOpenType.ForestLeague);
        visitor.LookAround();
        visitor.Tap("heart");
        visitor.Until(static () => PageManager.I.GetCurrPageData()!.Page is UINewLobby { ScrollPosition: 0.25f });
        var waiting = Visitor.Player.SurplusHeartInfoList.Count;
        Assert.True(waiting > 0);

        visitor.Tap("take");
        visitor.Wait(1);
        Assert.Equal((5, waiting), (Visitor.Player.GetLife(), Visitor.Player.SurplusHeartInfoList.Count));
        Record.rewardedUserAssetData.life = 4;
        visitor.Tap("take");
        visitor.Wait(1);
        Assert.Equal((5, waiting - 1), (Visitor.Player.GetLife(), Visitor.Player.SurplusHeartInfoList.Count));
        Assert.Empty(visitor.Errors);
    }
}
