namespace Fernwick;

/// <summary>Keeps the page that the player leaves in front of the next pages, like a curtain, until one of these has something to show.</summary>
public sealed partial class PageManager
{
    Group _curtain = null!;

    /// <summary>The page on the curtain. It is no longer part of the stack.</summary>
    APage? _curtainPage;

    /// <summary>True while the curtain hides everything behind it. Meanwhile no bubble opens there, and nothing flies.</summary>
    public bool IsCurtainDrawn { get; private set; }

    /// <summary>Makes the top page the curtain. Call this before the stack changes.</summary>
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
