namespace Fernwick;

/// The page that is left can stay before those that follow, like a curtain: until one of them has something to show, or leads on.
public sealed partial class PageManager
{
    Group _curtain = null!;

    /// What is seen on it, no longer part of the stack.
    APage? _curtainPage;

    /// Nothing behind it is seen: no sign speaks there, and nothing flies there.
    public bool IsCurtainDrawn { get; private set; }

    /// Before the stack moves on from this page.
    public void DrawCurtain()
    {
        if (GetCurrPageData() is not { Page: { } page } data) return;
        FinishFade();
        RemoveCurtain();
        (_curtainPage, data.Page, IsCurtainDrawn) = (page, null, true);
        page.Node.SetParent(_curtain.Node);
        _curtain.Alpha = 1;
        _curtain.Node.Active = true;
    }

    public void LiftCurtain()
    {
        if (!IsCurtainDrawn) return;
        IsCurtainDrawn = false;
        _curtain.FadeTo(0, _fadeDuration).Ease(Ease.Linear).OnComplete(RemoveCurtain);
    }

    void RemoveCurtain()
    {
        World.Tweens.Kill(_curtain);
        (IsCurtainDrawn, _curtain.Node.Active) = (false, false);
        if (_curtainPage is not { } page) return;
        _curtainPage = null;
        page.__OnUIDisable();
        page.PageData = null;
        Screens.Return(page);
    }
}
