using Fernwick;

namespace Game.Tests;

public sealed class ElementPoolTests : IDisposable
{
    readonly World world = new(1);
    readonly ElementDieEffectObjManager pool;

    public ElementPoolTests()
    {
        GameApp.Prepare(world);
        pool = new(world);
    }

    public void Dispose() => world.Dispose();

    Node Take(int id) => pool.InstantiateElementDieEffect(id)!;

    [Fact]
    public void A_returned_effect_is_reused_from_the_next_frame_on()
    {
        var first = Take(ElementIDs.BE_ID_PIECE_RED);
        pool.DestroyElementDieEffect(first);
        Assert.False(first.IsActive);
        Assert.NotSame(first, Take(ElementIDs.BE_ID_PIECE_RED));
        pool.CheckTemp();
        Assert.NotSame(first, Take(ElementIDs.BE_ID_PIECE_GREEN));
        Assert.Same(first, Take(ElementIDs.BE_ID_PIECE_RED));
    }

    [Fact]
    public void An_effect_cannot_be_returned_twice()
    {
        using var errors = new Errors();
        var effect = Take(ElementIDs.BE_ID_PIECE_RED);
        pool.DestroyElementDieEffect(effect);
        pool.DestroyElementDieEffect(effect);
        pool.CheckTemp();
        Assert.Equal((1, 1), (pool.GetObjCount(), errors.Messages.Count));
    }
}
