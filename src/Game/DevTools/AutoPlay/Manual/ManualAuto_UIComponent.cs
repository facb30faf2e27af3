namespace Fernwick;

/// <summary>Lets the game play itself: at regular times, calls `PlayAuto` of the popup on top, or of the page if there is no popup.</summary>
public sealed class ManualAuto_UIComponent : Component
{
    AUIComponent.AutoPlayData _autoPlayData = new();
    Text _nameText = null!;
    UIToggle _toggle = null!;
    AManualAuto_InGame? _inGame = null;

    float _timeScale = 1, _updateTerm = 1, _elapsedTime;

    /// <summary>Automatic player of the board. Null if the preset only speeds up the arrival at the fair.</summary>
    AManualAuto_InGame? Board => _autoPlayData.fastLobbyProcess ? null : _inGame;

    public void Run(AutoUIData preset, float timeScale, float updateTerm)
    {
        (_nameText.Value, _timeScale, _updateTerm) = (preset.ID, timeScale, updateTerm);
        _autoPlayData = new()
        {
            purchase = preset.purchase, continueCount = preset.continueCount, addMoveCount = preset.addMoveCount,
            playGrandCarnival = preset.playGrandCarnival, resetGrandCarnival = preset.resetGrandCarnival, playAllStarArena = preset.playAllStarArena,
            fastLobbyProcess = preset.FastLobbyProcess,
        };
        _inGame?.SetPowerUpTerm = preset.setPowerUpTerm;
        _inGame?.Enabled = Board is not null;
        SetOn(true);
        World.Clock.Scale = timeScale;
        _toggle.Select(true);
        _toggle.OnBtnClicked += OnToggleValueChanged;
    }

    /// <summary>Keeps the computer's screen on for somebody who watches without touching anything.</summary>
    protected override void OnEnable() => SetOn(true);
    protected override void OnDisable() => SetOn(false);

    void SetOn(bool isOn)
    {
        World.App.StaysAwake = isOn;
        IAPManager.I?.GivesForNothing = isOn && _autoPlayData.purchase;
    }

    /// <summary>Restores the normal speed of the clock, unless another preset runs already and has set its own speed.</summary>
    protected override void OnDestroy()
    {
        if (!World.Root.FindAll<ManualAuto_UIComponent>().Exists(other => other != this && other.Exists())) World.Clock.Scale = 1;
    }

    protected override void OnUpdate()
    {
        if (_elapsedTime < _updateTerm)
        {
            _elapsedTime += World.Clock.Delta;
            return;
        }
        _elapsedTime = 0;
        // With `fastLobbyProcess`, only the arrival at the fair is fast.
        if (_autoPlayData.fastLobbyProcess && World.Root.Find<UINewLobby>() is not { IsRunningProcessUpdateInfo: true })
        {
            World.Clock.Scale = 1;
            return;
        }
        World.Clock.Scale = _timeScale;
        AnswerOutside();
        if (PageManager.I.GetCurrPageData() is not { } page) return;
        if (page.GetCurrPopupData() is { Popup: { } popup } data) Play(popup, $"Popup {data.PopupID}");
        else if (page.Page is { } screen) Play(screen, $"Page {page.PageID}");
    }

    void Play(AUIComponent screen, string name)
    {
        if (screen.PlayAuto(_autoPlayData)) return;
        Log.Error("AutoPlay", $"{name} stopped auto play");
        Enabled = false;
    }

    /// <summary>Closes the questions of a store, which lie over the game and are no popups.</summary>
    static void AnswerOutside() =>
        UIManager.I.OverlayCanvas.Node.FindAll<UIButton>(false).Find(static button => button.Node.Name is "cancel" or "close")?.Press();

    void OnToggleValueChanged(bool isOn)
    {
        Board?.Enabled = isOn;
        Enabled = isOn;
        World.Clock.Scale = isOn ? _timeScale : 1;
        if (isOn || PageManager.I.GetCurrPageData() is not { } page) return;
        foreach (var data in page.GetPopupDataStack()) data.Popup?.StopAuto();
        page.Page?.StopAuto();
    }
}
