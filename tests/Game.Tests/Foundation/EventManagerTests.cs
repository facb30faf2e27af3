using Fernwick;

namespace Game.Tests;

public sealed class EventManagerTests : IDisposable
{
    readonly World _world = new(1);
    readonly EventManager _events = new();
    readonly List<string> _heard = [];

    public void Dispose() => _world.Dispose();

    void A(int number) => _heard.Add($"A{number}");
    void B(int number) => _heard.Add($"B{number}");

    [Fact]
    public void Listeners_are_called_in_order_and_as_often_as_registered()
    {
        _events.Register<int>(A);
        _events.Register<int>(B);
        _events.Register<int>(A);
        _events.CallEvent(1);
        _events.CallEvent("nobody");
        _events.Deregister<int>(A);
        _events.CallEvent(2);
        Assert.Equal(["A1", "B1", "A1", "A2", "B2"], _heard);
    }

    [Fact]
    public void Listeners_changed_during_a_call_count_from_the_next_call_on()
    {
        _events.Register<int>(Change);
        _events.Register<int>(A);
        _events.CallEvent(1);
        _events.CallEvent(2);
        Assert.Equal(["A1", "B2"], _heard);

        void Change(int number)
        {
            _events.Deregister<int>(Change);
            _events.Deregister<int>(A);
            _events.Register<int>(B);
        }
    }

    [Fact]
    public void All_listeners_of_a_key_take_the_same_values()
    {
        _events.RegisterByStringKey("opened", (string name, int place) => _heard.Add($"{name} {place}"));
        _events.CallEventByStringKey("opened", "stall", 3);
        Assert.Equal(["stall 3"], _heard);
        Assert.ThrowsAny<Exception>(() => _events.RegisterByStringKey("opened", () => _heard.Add("no")));
        Assert.ThrowsAny<Exception>(() => _events.CallEventByStringKey("opened"));
        _events.DeregisterByStringKey("opened", () => _heard.Add("no"));
        _events.CallEventByStringKey("closed");
        Assert.Single(_heard);
    }
}
