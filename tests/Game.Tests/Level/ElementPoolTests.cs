using Fernwick;

namespace Game.Tests;

public sealed class ElementPoolTests : IDisposable
{
    readonly World _world = new(1);
    readonly ElementDieEffectObjManager _pool;

    public ElementPoolTests()
    {
        GameApp.Prepare(_world);
        _pool = new(_world);
    }

    public void Dispose() => _world.Dispose();

    Node Take(int id) => _pool.InstantiateElementDieEffect(id)!;

    [Fact]
    public void A_returned_effect_is_reused_from_the_next_frame_on()
    {
        var first = Take(ElementIDs.PieceRed);
        _pool.DestroyElementDieEffect(first);
        Assert.False(first.IsActive);
        Assert.NotSame(first, Take(ElementIDs.PieceRed));
        _pool.CheckTemp();
        Assert.NotSame(first, Take(ElementIDs.PieceGreen));
        Assert.Same(first, Take(ElementIDs.PieceRed));
    }

    [Fact]
    public void An_effect_cannot_be_returned_twice()
    {
        using var errors = new Errors();
        var effect = Take(ElementIDs.PieceRed);
        _pool.DestroyElementDieEffect(effect);
        _pool.DestroyElementDieEffect(effect);
        _pool.CheckTemp();
        Assert.Equal((1, 1), (_pool.GetObjCount(), errors.Messages.Count));
    }
}
