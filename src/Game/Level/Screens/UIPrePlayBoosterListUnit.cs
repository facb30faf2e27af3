namespace Fernwick;

/// <summary>A power-up before a level: chosen or not, free, without limit for a time, or locked.</summary>
public sealed class UIPrePlayBoosterListUnit : Component
{
    Node _selectedObject = null!, _lockedObject = null!, _countObject = null!, _objPlus = null!, _objFree = null!, _objInfinity = null!;
    Image _icon = null!;
    Text _countText = null!, _remainingTimeText = null!;

    long _utcNowTicks;
    int _lastUpdatedTimeInSeconds;
    bool _isLocked;
    Action _onPurchased = null!;

    public PrePlayBoosterType PrePlayBoosterType { get; private set; }
    public bool IsSelected { get; private set; }
    public bool IsChosen => IsSelected && !IsGiven;
    int Count { get; set; }
    public bool IsActivatedTimeBasedItem { get; private set; }

    /// <summary>True if the power-up is free now: then it is always taken along.</summary>
    bool IsGiven => Global.Player?.IsGiven(PrePlayBoosterType, _utcNowTicks) is true;

    static int OpenLevel => DataManager.I.GetContentsOpenLevel(ContentsOpenType.PrePlayBooster);

    protected override void OnCreate()
    {
        _icon.Picture = PrePlayBoosterPictures.Of(PrePlayBoosterType);
        Node.Require<TooltipButton>().Press += Explain;
    }

    /// <summary>Explains the power-up, as long as the finger is held on it.</summary>
    void Explain()
    {
        var type = (IsActivatedTimeBasedItem ? RewardIconType.TimeBasedItem_PrePlayBoosterLine : RewardIconType.PrePlayBooster_Line)
            + (PrePlayBoosterType - PrePlayBoosterType.Line);
        var seconds = IsActivatedTimeBasedItem
            ? (int)(Global.Player!.GetTimeLeft(PrePlayBoosterType.ToTimeBasedType()) / TimeSpan.TicksPerSecond) : 0;
        UIMsgTooltip.Show(new RewardItem(type, 1, seconds).Description, Node, DirectionFlag.Top);
    }

    public void SetInfo(long utcTicks, bool keepSelected, Action onPurchased)
    {
        (_utcNowTicks, _onPurchased, _lastUpdatedTimeInSeconds) = (utcTicks, onPurchased, -1);
        UpdateInfo(keepSelected);
    }

    public void UpdateInfo(bool keepSelected)
    {
        var player = Global.Player;
        _isLocked = player?.IsOpenContents(ContentsOpenType.PrePlayBooster) is not true;
        Count = player?.GetPrePlayBoosterCount(PrePlayBoosterType) ?? 0;
        IsActivatedTimeBasedItem = player?.IsActivatedTimeBasedItem(PrePlayBoosterType.ToTimeBasedType(), _utcNowTicks) is true;
        Select(IsGiven || keepSelected && IsSelected && Count > 0);
    }

    void Select(bool selected)
    {
        IsSelected = selected && !_isLocked;
        _selectedObject.Active = IsSelected;
        _lockedObject.Active = _isLocked;
        _objInfinity.Active = !_isLocked && IsActivatedTimeBasedItem;
        _objFree.Active = !_isLocked && !IsActivatedTimeBasedItem && IsGiven;
        _countObject.Active = !_isLocked && !IsGiven && Count > 0;
        _objPlus.Active = !_isLocked && !IsGiven && Count < 1;
        _countText.SetNumber(Count);
    }

    protected override void OnUpdate()
    {
        if (!_objInfinity.Active || Global.Player is not { } player) return;
        var remaining = new TimeSpan(player.GetTimeLeft(PrePlayBoosterType.ToTimeBasedType()));
        if (remaining.Seconds == _lastUpdatedTimeInSeconds) return;
        _lastUpdatedTimeInSeconds = remaining.Seconds;
        _remainingTimeText.Value = Formats.GetRemainingTimeFormatInDoubleScore(remaining.Ticks);
    }

    public void OnBtn()
    {
        if (_isLocked)
            UIMsgModeless.ShowUnlockedLevel($"pre_play_booster.{PrePlayBoosterType.ToString().ToLowerInvariant()}.name", OpenLevel, Node,
                $"PrePlayBoosterListUnit.ShowUnlockLevel_{PrePlayBoosterType}", DirectionFlag.Bottom);
        else if (IsGiven) return;
        else if (Count < 1) ShowShop();
        else
        {
            Select(!IsSelected);
            NoteChoice();
        }
    }

    void NoteChoice()
    {
        if (IsSelected && !Global.Notes!.hasTakenAlong) Global.ChangeNotes(static notes => notes.hasTakenAlong = true);
    }

    bool HasBooster() => Global.Player is { } player
        && (player.GetPrePlayBoosterCount(PrePlayBoosterType) > 0
        || player.IsActivatedTimeBasedItem(PrePlayBoosterType.ToTimeBasedType(), GameTimeManager.UtcNow.Ticks));

    void ShowShop()
    {
        if (DataManager.I.GetPrePlayBoosterMoreData(PrePlayBoosterType) is not { } more) return;
        UIMiniNonCashShop.Show(more, HasBooster, onClose: isPurchased =>
        {
            if (!isPurchased) return;
            _onPurchased();
            Select(true);
            NoteChoice();
        });
    }
}

public sealed partial class PlayerNotes
{
    /// <summary>True once the player has chosen a power-up before a level: then no lesson about that is needed.</summary>
    public bool hasTakenAlong;
}
