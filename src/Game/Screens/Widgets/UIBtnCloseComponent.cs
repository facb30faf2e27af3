namespace Fernwick;

/// Lets a button close the screen that it is on, wherever it sits.
public sealed class UIBtnCloseComponent : Component
{
    AUIComponent? _uiComponent;

    /// Touched while the screen was held: who holds it lets the player go as soon as all is shown.
    public bool IsAwaited { get; private set; }

    protected override void OnEnable() => IsAwaited = false;

    protected override void OnUpdate() =>
        IsAwaited |= TopDimmer.I is { IsTouched: true } && Node.Rect!.WorldBox.Contains(World.Input.PointerPosition);

    public void OnBtnClose() => (_uiComponent ??= Node.FindUp<AUIComponent>())?.OnBtnClose();
}
