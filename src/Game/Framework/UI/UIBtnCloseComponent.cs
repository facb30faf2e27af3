namespace Fernwick;

/// Lets a button close the screen that it is on, wherever it sits.
public sealed class UIBtnCloseComponent : Component
{
    AUIComponent? _uiComponent;

    public void OnBtnClose() => (_uiComponent ??= Node.FindUp<AUIComponent>())?.OnBtnClose();
}

/// The strip below a popup that closes it.
public abstract class ACloseAreaAtBottom : Component
{
    public abstract Group CanvasGroup { get; }
    public virtual void Refresh(bool showDifficulty) { }
}
