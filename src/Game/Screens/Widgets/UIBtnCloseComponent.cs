namespace Fernwick;

/// Lets a button close the screen that it is on, wherever it sits.
public sealed class UIBtnCloseComponent : Component
{
    AUIComponent? _uiComponent;

    public void OnBtnClose() => (_uiComponent ??= Node.FindUp<AUIComponent>())?.OnBtnClose();
}
