using Fernwick;

namespace Game.Tests;

/// <summary>Double time: for some minutes, levels count double.</summary>
public sealed class HotTimeTests
{
    const int NinthBonus = 409;

    [Fact]
    public void A_balloon_brings_double_time_to_the_fair_and_a_banner_shows_it()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        visitor.GoTo(12, ContentsOpenType.DailyBonus);
        visitor.LookAround();
        Node Banner() => visitor.World.Root.Find<UINewLobbyHotTime>()!.Node.Child("banner")!;
        ProtocolManager.I.Ask<AResponseParam>(ProtocolID.GetReward, new Protocol_GetReward.RequestParam { rewardID = NinthBonus },
            static _ => UIReward.Show("", DataManager.I.GetRewardData(NinthBonus)!, new() { IsClaimed = true }));
        visitor.Until(static () => Visitor.Popup == PopupID.NewLobbyShowObtainHotTime);
        Assert.False(Banner().Active);
        visitor.Wait(1.5f);
        visitor.Tap("ok");
        visitor.Tap(new System.Numerics.Vector2(20, 20));
        visitor.Until(static () => Visitor.Popup == PopupID.None);
        Assert.True(Banner().Active);
        ProtocolManager.I.Ask<AResponseParam>(ProtocolID.Cheat, new Protocol_Cheat.RequestParam { cheat = "clearAllTimeBasedItem" });
        visitor.Wait(0.1f);
        Assert.False(Banner().Active);
        Assert.Empty(visitor.Errors);
    }
}
