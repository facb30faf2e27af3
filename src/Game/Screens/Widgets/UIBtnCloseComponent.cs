namespace Fernwick;

/// <summary>Lets a button close the screen that it belongs to.</summary>
public sealed class UIBtnCloseComponent : Component
{
    AUIComponent? _uiComponent;

    /// <summary>True if the button was touched while a dimmer was held.
    /// The holder of the dimmer then closes the screen, once everything was shown.</summary>
    public bool IsAwaited { get; private set; }

    protected override void OnEnable() => IsAwaited = false;

    protected override void OnUpdate() =>
        IsAwaited |= TopDimmer.I is { IsTouched: true } && Node.Rect!.WorldBox.Contains(World.Input.PointerPosition);

    public void OnBtnClose() => (_uiComponent ??= Node.FindUp<AUIComponent>())?.OnBtnClose();
}
