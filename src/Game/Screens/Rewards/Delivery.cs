namespace Fernwick;

/// A part of a balance that the player owns already, on its way to the counter: that leaves it out until it has arrived. Whatever
/// breaks the way off, nothing stays behind.
public sealed class Delivery : IDisposable
{
    const int MostIcons = 12;

    readonly AUILobbyItem _counter;
    int _left;

    internal Delivery(AUILobbyItem counter, int amount) => (_counter, _left) = (counter, amount);

    /// What has not arrived yet.
    public int Amount => _left;

    /// Flies there from a place of the world, and counts up as it arrives.
    public Wait Fly(Vector2 from) => _counter.IsSeen ? _counter.StartRoutine(Process(from)) : End();

    Wait End()
    {
        Dispose();
        return Wait.Seconds(0);
    }

    IEnumerator<Wait> Process(Vector2 from)
    {
        using var _ = this;
        var (amount, count, arrived) = (_left, Math.Min(_left, MostIcons), 0);
        if (count > 0) _counter.World.Sounds.Play("sfx_common_coin_depart");
        for (var i = 0; i < count; i++)
        {
            var icon = _counter.FlyingIcon.Instantiate(_counter.World, UIManager.I.EffectParent).Require<UIFlyingIcon>();
            icon.MoveTo(from, _counter.IconWorldPos, i, count, () =>
            {
                arrived++;
                Arrive(amount * arrived / count - amount * (arrived - 1) / count);
                _counter.OnArrivedFlyingIcon();
            });
        }
        while (arrived < count) yield return Wait.NextFrame;
    }

    /// So much of it counts from now on.
    public void Arrive(int amount)
    {
        amount = Math.Min(amount, _left);
        _left -= amount;
        _counter.InFlight -= amount;
    }

    public void Dispose() => Arrive(_left);
}
