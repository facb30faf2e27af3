namespace Fernwick;

/// A counter of the top bar. It shows the player's balance without what is still flying to it.
public abstract class AUILobbyItem : Component
{
    protected Text _valueText = null!;

    /// Icon to which everything flies.
    protected Node _icon = null!;
    TweenAnimation _bounce = null!;

    /// Played when something arrives.
    readonly string _arrivalSound = "sfx_common_coin_arrival";

    /// Template of what flies here.
    Template _flyingIcon = null!;

    /// Light effect that was shown when something last arrived here.
    Node? _light;

    public Node Icon => _icon;
    public virtual bool IsSeen => IsActive && !PageManager.I.IsCurtainDrawn;
    public Vector2 IconWorldPos => _icon.WorldPosition;
    internal Template FlyingIcon => _flyingIcon;
    internal int InFlight { get; set; }

    /// Ticks of unlimited lives or tickets that are still flying.
    internal long TicksInFlight { get; set; }

    /// Call this in the frame in which the player has got something. The counter leaves it out until the delivery has arrived.
    public Delivery Expect(int amount)
    {
        amount = Math.Max(0, GetGain(amount));
        InFlight += amount;
        return new(this, amount);
    }

    /// Does the same as `Expect` for unlimited lives or tickets. `seconds`: 0 for a reward that only raises the maximum.
    public Delivery ExpectTime(int seconds)
    {
        var ticks = seconds * TimeSpan.TicksPerSecond;
        TicksInFlight += ticks;
        return new(this, 0, ticks);
    }

    /// Returns how much of a gain belongs to this counter.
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
        // Several flashes at once would be a white disc.
        if (_light.Exists()) _light.Child("flash")?.Destroy();
        _light = Template.Get("Effect/Reward/particle_ui_getReward").Instantiate(World, _icon);
    }
}
