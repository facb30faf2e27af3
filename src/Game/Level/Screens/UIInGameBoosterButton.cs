namespace Fernwick;

/// <summary>The button of a booster: with its number, a plus if the player has none, or a lock.</summary>
public sealed class UIInGameBoosterButton : Component
{
    /// <summary>Largest distance between two touches in the same place, as a part of the screen's height.</summary>
    const float FingerBreadth = 0.05f;

    public enum NotiState { None = 0, Strong = 1, Weak = 2 }

    Image _icon = null!;
    Text _countText = null!, _openLevelText = null!;
    Node _objCount = null!, _objPlus = null!, _objFree = null!, _objLocked = null!, _objUnlocked = null!;
    Node _objNotiEffect = null!, _objReadyEffect = null!;
    TweenAnimation _strongHintTween = null!, _weakHintTween = null!;

    Action _onPurchased = null!;
    NotiState _notiState;
    InGameManager _level = null!;

    /// <summary>True while the booster is chosen: then the button shows no hints.</summary>
    bool _isChosen;

    public BoosterData Data { get; private set; } = null!;
    public bool IsLocked { get; private set; } = true;
    InGameLogic Logic => _level.Logic;
    BoosterInfo Info => _level.BoosterManager.GetBoosterInfo(Data.ID);
    public bool HasTimeBased => Info.hasTimeBased;

    ContentsOpenType OpenType => BoosterIDs.BoosterIDToContentsOpenType(Data.ID);

    public void Init(BoosterData data, Action onPurchased)
    {
        (Data, _onPurchased) = (data, onPurchased);
        _level = World.Get<InGameManager>();
        Node.Tag = NodeTags.GetTagBoosterButton(data.ID);
        _icon.SetSprite(data.icon);
        UpdateInfo();
        ScaleDown();
    }

    // ---- number of boosters

    /// <summary>Returns true if the player hasn't unlocked the booster yet, even if they have got one as a present.</summary>
    public static bool IsLockedFor(int boosterID) =>
        Global.Player is { UseReleaseLevel: true } player && !player.IsOpenContents(BoosterIDs.BoosterIDToContentsOpenType(boosterID));

    public void UpdateInfo()
    {
        IsLocked = IsLockedFor(Data.ID);
        var isFree = Info.hasFree || Info.hasTimeBased || Logic.Boosters.IsInfiniteBooster(Data.ID);
        var count = Info.count;
        (_objLocked.Active, _objUnlocked.Active) = (IsLocked, !IsLocked);
        if (IsLocked) _openLevelText.Value = StringDataManager.I.GetString("common.title_level", DataManager.I.GetContentsOpenLevel(OpenType));
        _countText.SetNumber(count);
        _objCount.Active = !isFree && count > 0;
        _objPlus.Active = !isFree && count < 1;
        _objFree.Active = isFree;
    }

    public bool HasBooster => !IsLocked && (Info.CanBeUsed || Logic.Boosters.IsInfiniteBooster(Data.ID));

    // ---- a tap

    void OnBtn()
    {
        if (IsTapFromResult) return;
        Global.TemporaryInfoManager.touchOfNext = null;
        Press();
    }

    /// <summary>True for a touch in the same place as the last one on the result screen, before the first move:
    /// the player may still be tapping there.</summary>
    bool IsTapFromResult => Global.TemporaryInfoManager.touchOfNext is { } place
        && Vector2.Distance(place, World.Input.PointerPosition) < FingerBreadth * World.Screen.Size.Y;

    public void Press()
    {
        if (_level.State != InGameState.Play) return;
        var wasReady = _isChosen || Logic.Boosters.ReadyBoosterData == Data;
        Logic.Boosters.PutBack();
        if (wasReady || Logic.IsSkillReserved() || !Logic.Boosters.CanStrike(Data.ID)) return;
        if (HasBooster) ReadyBooster();
        else if (Logic.IsPlayingOrWaiting() || Logic.Boosters.AreLastHope) return;
        else if (IsLocked) ShowUnlockedLevel();
        else ShowShop();
    }

    void ShowUnlockedLevel() =>
        UIMsgModeless.ShowUnlockedLevel(Data.nameID, DataManager.I.GetContentsOpenLevel(OpenType), Node,
            $"UIInGameBoosterButton.ShowUnlockLevel_{Data.ID}");

    void ReadyBooster()
    {
        _isChosen = true;
        _objReadyEffect.Active = true;
        UpdateHint();
        if (!Logic.Boosters.ReadyBooster(Data, Node)) StartRoutine(ProcessReadyWhenCalm());
    }

    /// <summary>Waits until the board is at rest, and then chooses the booster. Meanwhile taps on the board are no moves.</summary>
    IEnumerator<Wait> ProcessReadyWhenCalm()
    {
        _level.InputController.InputMode = InGameInputMode.Booster;
        while (_isChosen && _level.State == InGameState.Play && Logic.IsStrictPlayingOrWaiting()) yield return Wait.NextFrame;
        if (_isChosen && (Logic.IsSkillReserved() || !Logic.Boosters.ReadyBooster(Data, Node))) Logic.Boosters.PutBack();
    }

    void ShowShop()
    {
        if (DataManager.I.GetBoosterMoreData(Data.ID) is not { } more) return;
        UIMiniNonCashShop.Show(more, () => HasBooster, Logic.Boosters.AddPurchasedBooster, isPurchased =>
        {
            if (!isPurchased) return;
            _onPurchased();
            if (HasBooster) ReadyBooster();
        });
    }

    // ---- appearance

    /// <summary>Called when the booster was used or cancelled.</summary>
    public void ScaleDown()
    {
        _isChosen = false;
        _objReadyEffect.Active = false;
        UpdateHint();
    }

    public void SetHint(NotiState state)
    {
        _notiState = state;
        UpdateHint();
    }

    /// <summary>True while the host speaks of this booster: the button looks as with a strong hint, even while elements are falling.</summary>
    public bool IsCalled
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            UpdateHint();
        }
    }

    void UpdateHint()
    {
        var state = _isChosen ? NotiState.None : IsCalled ? NotiState.Strong : _notiState;
        _objNotiEffect.Active = state == NotiState.Strong;
        _strongHintTween.Enabled = state == NotiState.Strong;
        _weakHintTween.Enabled = state == NotiState.Weak;
    }
}
