using Fernwick;

namespace Game.Tests;

public sealed class EventManagerTests : IDisposable
{
    readonly World world = new(1);
    readonly EventManager events = new();
    readonly List<string> heard = [];

    public void Dispose() => world.Dispose();

    void A(int number) => heard.Add($"A{number}");
    void B(int number) => heard.Add($"B{number}");

    [Fact]
    public void Listeners_are_called_in_order_and_as_often_as_registered()
    {
        events.Register<int>(A);
        events.Register<int>(B);
        events.Register<int>(A);
        events.CallEvent(1);
        events.CallEvent("nobody");
        events.Deregister<int>(A);
        events.CallEvent(2);
        Assert.Equal(["A1", "B1", "A1", "A2", "B2"], heard);
    }

    [Fact]
    public void Listeners_changed_during_a_call_count_from_the_next_call_on()
    {
        events.Register<int>(Change);
        events.Register<int>(A);
        events.CallEvent(1);
        events.CallEvent(2);
        Assert.Equal(["A1", "B2"], heard);

        void Change(int number)
        {
            events.Deregister<int>(Change);
            events.Deregister<int>(A);
            events.Register<int>(B);
        }
    }

    [Fact]
    public void All_listeners_of_a_key_take_the_same_values()
    {
        events.RegisterByStringKey("opened", (string name, int place) => heard.Add($"{name} {place}"));
        events.CallEventByStringKey("opened", "stall", 3);
        Assert.Equal(["stall 3"], heard);
        Assert.ThrowsAny<Exception>(() => events.RegisterByStringKey("opened", () => heard.Add("no")));
        Assert.ThrowsAny<Exception>(() => events.CallEventByStringKey("opened"));
        events.DeregisterByStringKey("opened", () => heard.Add("no"));
        events.CallEventByStringKey("closed");
        Assert.Single(heard);
    }
}
