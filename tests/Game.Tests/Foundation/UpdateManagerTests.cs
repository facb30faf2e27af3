using Fernwick;

namespace Game.Tests;

public sealed class UpdateManagerTests : IDisposable
{
    readonly World world = new(1);
    readonly UpdateManager manager;
    readonly List<string> done = [];

    public UpdateManagerTests() => manager = new Node(world, "Global").Add<UpdateManager>();

    public void Dispose() => world.Dispose();

    string Step(int frames)
    {
        done.Clear();
        for (var i = 0; i < frames; i++)
        {
            done.Add("|");
            world.Step(0.25f);
        }
        return string.Concat(done);
    }

    void A() => done.Add("a");
    void B() => done.Add("b");

    [Fact]
    public void A_function_requested_once_runs_in_the_next_frame()
    {
        manager.CallFunctionAtLateUpdate(B);
        manager.CallFunctionAtUpdate(values => done.Add($"{values[0]}"), 7);
        manager.CallFunctionAtUpdate(A);
        Assert.Equal("|7ab|", Step(2));
        Assert.False(manager.Enabled);
    }

    [Fact]
    public void Distributed_functions_run_about_once_a_second_and_never_two_in_a_frame()
    {
        manager.AddDistributedUpdateFunction(A);
        Assert.Equal("|a||||a||||a", Step(9));
        manager.AddDistributedUpdateFunction(B);
        Assert.Equal("|b|a||b||a||b|", Step(9));
        manager.RemoveDistributedUpdateFunction(A);
        Assert.Equal("|||b||||b||", Step(9));
        manager.RemoveDistributedUpdateFunction(B);
        Assert.Equal("||", Step(2));
        Assert.False(manager.Enabled);
    }

    [Fact]
    public void An_error_in_one_function_does_not_stop_the_others()
    {
        using var errors = new Errors();
        manager.AddDistributedUpdateFunction(() => throw new InvalidOperationException());
        manager.AddDistributedUpdateFunction(A);
        Assert.Equal(2, Step(9).Count(static letter => letter == 'a'));
        Assert.NotEmpty(errors.Messages);
    }
}
