namespace Fernwick;

/// <summary>Fades one page out while the next one fades in above it. Any other change of the stack first ends the fade,
/// so that each screen is told everything about one change before the next begins.</summary>
public sealed partial class PageManager
{
    /// <summary>A change from one entry to another. `From` or `To` is null if there is none.</summary>
    readonly record struct Fade(bool IsPush, PageData? From, PageData? To, IDisposable? Dimmer = null);

    /// <summary>`_canvasGroup`: the layer for pages. `_fadeInCanvasGroup`: the layer above it, where the next page fades in.</summary>
    Group _canvasGroup = null!, _fadeInCanvasGroup = null!;

    /// <summary>Other groups that fade in together with the next page.</summary>
    Group[] _additionalFadeCanvasGroups = [];

    float _fadeDuration = 0.3f;
    readonly List<Fade> _fades = [];
    Routine? _fading;

    /// <summary>True while a page fades out without a next one: the next push then joins this fade.</summary>
    bool IsOpenFade => _fades is [{ To: null }];

    void StartFade(Fade fade)
    {
        // A hook may have opened yet another page.
        if (fade.To is not null && !IsShown(fade.To))
        {
            Leave(fade);
            return;
        }
        _fades.Add(fade with { Dimmer = TopDimmer.I?.Hold(fade.IsPush ? "ProcessPushFade" : "ProcessPopFade") });
        if (fade.To?.Page is { } page)
        {
            page.SetIsFading(true);
            page.Node.SetParent(_fadeInCanvasGroup.Node);
        }
        TopBar.I?.UpdateOrder((_fadeInCanvasGroup.Get<Canvas>()?.SortingOrder ?? 0) + 1);
        if (_fades.Count == 1) _canvasGroup.Alpha = 1;
        _fadeInCanvasGroup.Alpha = 0;
        foreach (var group in _additionalFadeCanvasGroups) group.Alpha = 0;
        _fading?.Stop();
        _fading = StartRoutine(ProcessFade());
    }

    IEnumerator<Wait> ProcessFade()
    {
        yield return Wait.NextFrame;
        _canvasGroup.FadeTo(0, _fadeDuration).Ease(Ease.Linear);
        foreach (var group in _additionalFadeCanvasGroups) group.FadeTo(1, _fadeDuration).Ease(Ease.Linear);
        yield return _fadeInCanvasGroup.FadeTo(1, _fadeDuration).Ease(Ease.Linear);
        FinishFade();
    }

    void FinishFade()
    {
        if (_fades.Count == 0) return;
        _fading?.Stop();
        SetOpaque(_canvasGroup);
        SetOpaque(_fadeInCanvasGroup);
        foreach (var group in _additionalFadeCanvasGroups) SetOpaque(group);

        var ended = _fades.ToArray();
        _fades.Clear();
        foreach (var fade in ended)
        {
            Leave(fade);
            fade.Dimmer?.Dispose();
            if (fade.To is not null) Arrive(fade.To, fade.IsPush);
        }
    }

    void SetOpaque(Group group)
    {
        World.Tweens.Kill(group);
        group.Alpha = 1;
    }

    /// <summary>Called when a page has faded out. Keeps the page for its return, or removes it if its entry has left the stack.</summary>
    void Leave(Fade fade)
    {
        if (fade.From is not { } data || IsShown(data)) return;
        if (_pageDataStack.Contains(data)) Park(data);
        else Drop(data);
    }

    void Arrive(PageData data, bool isPush)
    {
        data.Page?.SetIsFading(false);
        if (!IsShown(data)) return;
        var page = data.Page!;
        TopBar.I?.UpdateInfo(page);
        page.Node.SetParent(Node);
        if (isPush) page.__OnUIPushAfterFade();
        else page.__OnUIRecoverAfterFade();
    }
}
