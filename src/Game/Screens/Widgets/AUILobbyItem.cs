namespace Fernwick;

/// <summary>A counter of the top bar. It shows the player's balance without what is still flying to it.</summary>
public abstract class AUILobbyItem : Component
{
    protected Text _valueText = null!;

    /// <summary>Icon to which everything flies.</summary>
    protected Node _icon = null!;
    TweenAnimation _bounce = null!;

    /// <summary>Played when something arrives.</summary>
    readonly string _arrivalSound = "sfx_common_coin_arrival";

    /// <summary>Template of what flies here.</summary>
    Template _flyingIcon = null!;

    /// <summary>Light effect that was shown when something last arrived here.</summary>
    Node? _light;

    public Node Icon => _icon;
    public virtual bool IsSeen => IsActive && !PageManager.I.IsCurtainDrawn;
    public Vector2 IconWorldPos => _icon.WorldPosition;
    internal Template FlyingIcon => _flyingIcon;
    internal int InFlight { get; set; }

    /// <summary>Ticks of unlimited lives or tickets that are still flying.</summary>
    internal long TicksInFlight { get; set; }

    /// <summary>Call this in the frame in which the player has got something. The counter leaves it out until the delivery has arrived.</summary>
    public Delivery Expect(int amount)
    {
        amount = Math.Max(0, GetGain(amount));
        InFlight += amount;
        return new(this, amount);
    }

    /// <summary>Does the same as `Expect` for unlimited lives or tickets. `seconds`: 0 for a reward that only raises the maximum.</summary>
    public Delivery ExpectTime(int seconds)
    {
        var ticks = seconds * TimeSpan.TicksPerSecond;
        TicksInFlight += ticks;
        return new(this, 0, ticks);
    }

    /// <summary>Returns how much of a gain belongs to this counter.</summary>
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
