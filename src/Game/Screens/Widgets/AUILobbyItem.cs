namespace Fernwick;

/// A balance in the top bar. It follows the player's record, unless something is on its way there.
public abstract class AUILobbyItem : Component
{
    protected Text _valueText = null!;

    /// Where what flies here lands.
    protected Node _icon = null!;
    TweenAnimation _bounce = null!;

    /// What the last thing has lit up on its arrival.
    Node? _light;

    /// What flies here counts one by one.
    public bool IsPaused { get; set; }

    /// The player has it already, but it is still on its way here: it counts when it has arrived.
    public int InFlight { get; set; }

    public Node Icon => _icon;
    public Vector2 IconWorldPos => _icon.WorldPosition;

    protected abstract void Refresh(ServerUserInfo player);

    protected override void OnUpdate()
    {
        if (!IsPaused && Global.ServerUserInfo is { } player) Refresh(player);
    }

    public virtual void SetValue(int value) => _valueText.SetNumber(value, "#,0");

    public void OnArrivedFlyingIcon()
    {
        _bounce.Restart();
        World.Sounds.Play("sfx_common_coin_arrival");
        // Many flashes at once would be a white disc.
        if (_light.Exists()) _light.Child("flash")?.Destroy();
        _light = Template.Get("Effect/Reward/particle_ui_getReward").Instantiate(World, _icon);
    }
}
