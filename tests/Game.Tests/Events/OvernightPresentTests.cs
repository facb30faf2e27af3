using Fernwick;

namespace Game.Tests;

/// <summary>Small things that newcomers find at the fair on their second and third day.</summary>
public sealed class OvernightPresentTests
{
    static readonly string[] _small = ["small_pinwheel", "small_lantern", "small_signpost"];

    /// <summary>Each visit: hours since the first one, and the number of small things at the fair by then.</summary>
    [Theory]
    [InlineData("0:0 2:0 24:1 25:1 48:2 72:2 240:2")]
    [InlineData("0:0 240:1 480:2 504:2")]
    // a clock that is set back, and one that was weeks ahead for a visit
    [InlineData("0:0 24:1 0:1 24:1 48:2 24:2 48:2 72:2")]
    [InlineData("0:0 720:1 1:1 25:1 49:2")]
    public void The_second_and_the_third_day_bring_one_small_thing_each(string visits)
    {
        using var world = new RuleWorld().WithPlayer(new() { userID = "guest2", level = 14, surplusLifeDataList = [] });
        var begin = new DateTime(2027, 1, 5, 10, 0, 0);
        FairEvents.Welcome(RuleWorld.Record, world.Now = begin);
        Assert.Equal(visits, string.Join(' ', visits.Split(' ').Select(visit =>
        {
            var hours = int.Parse(visit.Split(':')[0]);
            world.Now = begin.AddHours(hours);
            world.Ask<AResponseParam>(ProtocolID.SetLastLobbyUpdateTime, new Protocol_SetLastLobbyUpdateTime.RequestParam());
            Take(world);
            return $"{hours}:{FindAtFair().Length}";
        })));
        Assert.Equal(_small.Take(2), FindAtFair());
    }

    [Fact]
    public void A_small_thing_that_the_player_has_bought_is_not_given_again()
    {
        using var world = new RuleWorld().WithPlayer(new() { userID = "guest2", level = 14, surplusLifeDataList = [] });
        Assert.Equal(ProtocolErrorCode.NewDataArrived, Take(world));
        FairEvents.Welcome(RuleWorld.Record, world.Now);
        RuleWorld.Record.KeepInGallery(DataManager.I.GetAllContentEventDatas().First(static row => row.folder == _small[0]), 1);
        world.Now = world.Now.AddDays(1);
        Assert.Equal(ProtocolErrorCode.Success, Take(world));
        Assert.Equal(_small.Take(2), FindAtFair());
    }

    static ProtocolErrorCode Take(RuleWorld world) =>
        world.Ask<AResponseParam>(ProtocolID.TakeOvernightPresent, new Protocol_TakeOvernightPresent.RequestParam()).errorCode;

    static string[] FindAtFair() =>
        [.. FairPlaces.FindAtFair(RuleWorld.Record, KeepsakeKind.Small).OfType<ContentsEventData>().Select(static row => row.folder)];

    /// <summary>The thing is unwrapped only once. The box opens after three touches (`knocks`) or by itself, and one more touch goes on.</summary>
    [Theory, InlineData(true), InlineData(false)]
    public void The_small_thing_is_unwrapped_before_the_greeting(bool knocks)
    {
        var clock = new MovedClock(new(2027, 2, 3, 12, 0, 0));
        Visitor.PlayTwice(clock, TimeSpan.FromDays(1), static visitor =>
        {
            visitor.Enter();
            Visitor.ChangeRecord(static record => record.overnightPresentDays = [Calendar.Today]);
            visitor.GoTo(14, ContentsOpenType.DailyBonus);
            visitor.LookAround();
        }, visitor =>
        {
            visitor.Enter();
            visitor.Until(static () => Visitor.Popup == PopupID.FairView);
            var greeting = visitor.World.Root.Find<UIDailyGreeting>()!;
            visitor.Wait(1);
            Assert.Single(Visitor.Player.Record.overnightPresentDays);
            for (var i = 0; i < 3 && knocks; i++)
            {
                visitor.Tap(new Vector2(540, 800));
                visitor.Wait(0.3f);
            }
            visitor.Until(static () => Visitor.Player.Record.overnightPresentDays.Count == 2);
            visitor.Wait(2);
            Assert.False(greeting.IsOn);
            Assert.Contains(PopupManager.I.GetCurrPopupData()!.Popup!.Node.FindAll<Text>(false),
                static text => text.Value == StringDataManager.I.GetString("gallery.overnight.0"));
            visitor.Tap(new Vector2(540, 1000));
            visitor.Until(() => greeting.IsOn && Visitor.Popup == PopupID.None);
            visitor.LookAround();
            visitor.ComeIn();
            visitor.Wait(2);
            Assert.NotEqual(PopupID.FairView, Visitor.Popup);
            Assert.Empty(visitor.Errors);
        });
    }
}
