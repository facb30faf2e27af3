namespace Fernwick;

/// <summary>The component on the root of a page, popup or panel. The stacks call its methods with two underscores, which catch all errors;
/// screens override the hooks behind these (`OnUI...`).</summary>
public abstract partial class AUIComponent : Component
{
    /// <summary>True if a new push of the same screen may take this instance from a page further down.</summary>
    public bool Singleton { get; private set; } = true;

    /// <summary>Contents that keep to the middle of a very wide or very high window.</summary>
    public Node? SafeAreaRectTransform { get; private set; }

    public UIRect RectTransform => Node.AddRect();

    /// <summary>True while a fade between pages moves the screen.</summary>
    public bool IsFading { get; private set; }
    public void SetIsFading(bool isFading) => IsFading = isFading;

    public abstract void OnBtnClose();

    // ---- hooks, in the order in which they are called

    protected virtual void OnSetSafeArea(Vector2 safeArea, Vector2 safeAreaCenter) { }

    /// <summary>Called once for each instance, before its first use. Don't open or close screens here.</summary>
    protected virtual void OnUIInit() { }

    /// <summary>Called at each push, and when another instance takes over the entry on the stack. Read the parameter here, and show it.</summary>
    protected virtual void OnUISetInfo() { }
    protected virtual void OnUIEnable() { }
    protected virtual void OnUIPush() { }
    protected virtual void OnUIPushAfterFade() { }

    /// <summary>Called when a popup opens over this screen; `OnUIRegainFocus` when it has closed.</summary>
    protected virtual void OnUILoseFocus(PopupID fromPopupID) { }
    protected virtual void OnUIRegainFocus(PopupID fromPopupID) { }

    /// <summary>Called when another page opens over this screen; `OnUIRecover` when it has closed.</summary>
    protected virtual void OnUICover(PageID fromPageID) { }
    protected virtual void OnUIRecover(PageID fromPageID) { }
    protected virtual void OnUIRecoverAfterFade() { }
    protected virtual void OnUIPop() { }

    /// <summary>Called when the screen was covered or popped, after the fade. May come twice without `OnUIEnable` between.</summary>
    protected virtual void OnUIDisable() { }

    protected virtual void OnUIApplicationPause(bool pauseStatus) { }
    protected virtual void OnUIApplicationFocus(bool hasFocus) { }

    /// <summary>Called for the back key. Returning false passes the key on to the screen below.</summary>
    protected virtual bool OnUIBtnEscape() => true;

    // ---- called by the stacks

    /// <summary>Calls a hook of this screen, and of the panels that belong to it.</summary>
    protected virtual void Tell(Action<AUIComponent> hook) => hook(this);

    public virtual void __OnUISetSafeArea(Vector2 safeArea, Vector2 safeAreaCenter)
    {
        if (SafeAreaRectTransform?.Rect is { } rect)
        {
            rect.AnchorMin = rect.AnchorMax = new(0.5f);
            rect.Size = safeArea;
            rect.AnchoredPosition = safeAreaCenter;
        }
        TryCallAction(OnSetSafeArea, safeArea, safeAreaCenter);
    }

    public virtual void __OnUIInit() => Tell(static screen => screen.TryCallAction(screen.OnUIInit));
    public void __OnUIEnable() => Tell(static screen => screen.TryCallAction(screen.OnUIEnable));
    public void __OnUIDisable() => Tell(static screen => screen.TryCallAction(screen.OnUIDisable));
    public virtual void __OnUISetInfo() => Tell(static screen => screen.TryCallAction(screen.OnUISetInfo));
    public virtual void __OnUIPush() => Tell(static screen => screen.TryCallAction(screen.OnUIPush));
    public void __OnUIPop() => Tell(static screen => screen.TryCallAction(screen.OnUIPop));
    public void __OnUICover(PageID fromPageID) => Tell(screen => screen.TryCallAction(screen.OnUICover, fromPageID));
    public virtual void __OnUIRecover(PageID fromPageID) => Tell(screen => screen.TryCallAction(screen.OnUIRecover, fromPageID));
    public virtual void __OnUILoseFocus(PopupID fromPopupID) => TryCallAction(OnUILoseFocus, fromPopupID);
    public virtual void __OnUIRegainFocus(PopupID fromPopupID) => TryCallAction(OnUIRegainFocus, fromPopupID);
    public void __OnUIApplicationPause(bool pauseStatus) => Tell(screen => screen.TryCallAction(screen.OnUIApplicationPause, pauseStatus));
    public void __OnUIApplicationFocus(bool hasFocus) => Tell(screen => screen.TryCallAction(screen.OnUIApplicationFocus, hasFocus));

    public void __OnUIPushAfterFade() => Tell(static screen =>
    {
        screen.IsFading = false;
        screen.TryCallAction(screen.OnUIPushAfterFade);
    });

    public void __OnUIRecoverAfterFade() => Tell(static screen =>
    {
        screen.IsFading = false;
        screen.TryCallAction(screen.OnUIRecoverAfterFade);
    });

    /// <summary>Returns true after an error, so that the key isn't passed on.</summary>
    public virtual bool __OnUIBtnEscape()
    {
        var isTaken = true;
        TryCallAction(() => isTaken = OnUIBtnEscape());
        return isTaken;
    }

    // ---- catching errors of screens

    protected void TryCallAction(Action action) => TryCallAction(static (call, _) => call(), action, 0);
    protected void TryCallAction<T>(Action<T> action, T argument) => TryCallAction(static (call, argument) => call(argument), action, argument);

    protected void TryCallAction<TFirst, TSecond>(Action<TFirst, TSecond> action, TFirst first, TSecond second)
    {
        try
        {
            action(first, second);
        }
        catch (Exception e)
        {
            Log.Error("UI", $"{this}: a hook ended with an error.", e);
        }
    }
}
