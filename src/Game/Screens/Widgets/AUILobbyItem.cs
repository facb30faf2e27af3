namespace Fernwick;

/// A balance in the top bar. It follows the player's record, but for what is still on its way there.
public abstract class AUILobbyItem : Component
{
    protected Text _valueText = null!;

    /// Where what flies here lands.
    protected Node _icon = null!;
    TweenAnimation _bounce = null!;

    /// When it lands.
    readonly string _arrivalSound = "sfx_common_coin_arrival";

    /// What flies here.
    Template _flyingIcon = null!;

    /// What the last thing has lit up on its arrival.
    Node? _light;

    public Node Icon => _icon;
    public virtual bool IsSeen => IsActive && !PageManager.I.IsCurtainDrawn;
    public Vector2 IconWorldPos => _icon.WorldPosition;
    internal Template FlyingIcon => _flyingIcon;
    internal int InFlight { get; set; }

    /// The same for time without end.
    internal long TicksInFlight { get; set; }

    /// The player has got so much just now, in this frame. It counts when it has arrived.
    public Delivery Expect(int amount)
    {
        amount = Math.Max(0, GetGain(amount));
        InFlight += amount;
        return new(this, amount);
    }

    /// So much time without end; none for what only adds room.
    public Delivery ExpectTime(int seconds)
    {
        var ticks = seconds * TimeSpan.TicksPerSecond;
        TicksInFlight += ticks;
        return new(this, 0, ticks);
    }

    /// How much of it comes here.
    protected virtual int GetGain(int amount) => amount;

    protected abstract void Refresh(PlayerView player);

    protected override void OnUpdate()
    {
        if (Global.Player is { } player) Refresh(player);
    }

    protected void SetValue(int value) => _valueText.SetNumber(value, "#,0");

    internal void OnArrivedFlyingIcon()
    {
        _bounce.Restart();
        World.Sounds.Play(_arrivalSound);
        // Many flashes at once would be a white disc.
        if (_light.Exists()) _light.Child("flash")?.Destroy();
        _light = Template.Get("Effect/Reward/particle_ui_getReward").Instantiate(World, _icon);
    }
}
