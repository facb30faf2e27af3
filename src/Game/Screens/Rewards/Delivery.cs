namespace Fernwick;

/// <summary>A part of a balance that the player owns already, while it flies to its counter. The counter leaves this part out until it has arrived.
/// If the flight is interrupted, the counter shows everything.</summary>
public sealed class Delivery : IDisposable
{
    const int MostIcons = 12;

    readonly AUILobbyItem _counter;
    int _left;

    /// <summary>Time of unlimited lives or tickets that has not arrived yet, in ticks.</summary>
    long _ticksLeft;

    internal Delivery(AUILobbyItem counter, int amount, long ticks = 0) => (_counter, _left, _ticksLeft) = (counter, amount, ticks);

    /// <summary>Amount that has not arrived yet.</summary>
    public int Amount => _left;

    /// <summary>Flies from a place in the world, while the counter counts up. With a `picture` it flies as one thing.</summary>
    public Wait Fly(Vector2 from, Picture? picture = null) => _counter.IsSeen ? _counter.StartRoutine(Process(from, picture)) : End();

    Wait End()
    {
        Dispose();
        return Wait.Seconds(0);
    }

    IEnumerator<Wait> Process(Vector2 from, Picture? picture)
    {
        using var _ = this;
        var (amount, count, arrived) = (_left, picture is null ? Math.Min(_left, MostIcons) : 1, 0);
        if (count > 0) _counter.World.Sounds.Play("sfx_common_coin_depart");
        for (var i = 0; i < count; i++)
        {
            var icon = picture is null
                ? _counter.FlyingIcon.Instantiate(_counter.World, UIManager.I.EffectParent).Require<UIFlyingIcon>() : UIFlyingIcon.Make(picture);
            icon.MoveTo(from, _counter.IconWorldPos, i, count, () =>
            {
                arrived++;
                Arrive(amount * arrived / count - amount * (arrived - 1) / count);
                ArriveTime();
                _counter.OnArrivedFlyingIcon();
            });
        }
        while (arrived < count) yield return Wait.NextFrame;
    }

    /// <summary>Adds this much to the counter.</summary>
    public void Arrive(int amount)
    {
        amount = Math.Min(amount, _left);
        _left -= amount;
        _counter.InFlight -= amount;
    }

    void ArriveTime()
    {
        _counter.TicksInFlight -= _ticksLeft;
        _ticksLeft = 0;
    }

    public void Dispose()
    {
        Arrive(_left);
        ArriveTime();
    }
}
