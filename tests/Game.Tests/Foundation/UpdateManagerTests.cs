using Fernwick;

namespace Game.Tests;

public sealed class UpdateManagerTests : IDisposable
{
    readonly World _world = new(1);
    readonly UpdateManager _manager;
    readonly List<string> _done = [];

    public UpdateManagerTests() => _manager = new Node(_world, "Global").Add<UpdateManager>();

    public void Dispose() => _world.Dispose();

    string Step(int frames)
    {
        _done.Clear();
        for (var i = 0; i < frames; i++)
        {
            _done.Add("|");
            _world.Step(0.25f);
        }
        return string.Concat(_done);
    }

    void A() => _done.Add("a");
    void B() => _done.Add("b");

    [Fact]
    public void A_function_requested_once_runs_in_the_next_frame()
    {
        _manager.CallFunctionAtLateUpdate(B);
        _manager.CallFunctionAtUpdate(values => _done.Add($"{values[0]}"), 7);
        _manager.CallFunctionAtUpdate(A);
        Assert.Equal("|7ab|", Step(2));
        Assert.False(_manager.Enabled);
    }

    [Fact]
    public void Distributed_functions_run_about_once_a_second_and_never_two_in_a_frame()
    {
        _manager.AddDistributedUpdateFunction(A);
        Assert.Equal("|a||||a||||a", Step(9));
        _manager.AddDistributedUpdateFunction(B);
        Assert.Equal("|b|a||b||a||b|", Step(9));
        _manager.RemoveDistributedUpdateFunction(A);
        Assert.Equal("|||b||||b||", Step(9));
        _manager.RemoveDistributedUpdateFunction(B);
        Assert.Equal("||", Step(2));
        Assert.False(_manager.Enabled);
    }

    [Fact]
    public void An_error_in_one_function_does_not_stop_the_others()
    {
        using var errors = new Errors();
        _manager.AddDistributedUpdateFunction(() => throw new InvalidOperationException());
        _manager.AddDistributedUpdateFunction(A);
        Assert.Equal(2, Step(9).Count(static letter => letter == 'a'));
        Assert.NotEmpty(errors.Messages);
    }
}
