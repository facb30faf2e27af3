namespace Fernwick;

/// The four boosters of a level: readied with a button, aimed at a cell, and paid for only when they have struck.
public sealed partial class InGameLogic
{
    const string TOPDIMMERID_BOOSTER = "Booster";

    readonly List<uint> _dontHitUIDListForRecycle = [];
    float _lockCellDuration = 0.3f;

    public BoosterData? ReadyBoosterData { get; private set; }
    public bool IsBoosterPlaying() => ReadyBoosterData is not null || ContainsLock(InGameLogicLockType.Booster);

    /// The row of the booster, and the button that readied it.
    public Action<BoosterData, Node?>? OnReadyBooster { get; set; }
    public Action? OnCancelReadyBooster { get; set; }

    /// The numbers on the buttons have changed.
    public Action? OnUpdateBoosterInfo { get; set; }
    public event Action? OnRunBooster;

    void ResetBooster()
    {
        if (ReadyBoosterData is not null) CancelReadyBooster();
    }

    // ---- readying

    public bool ReadyBooster(BoosterData boosterData, Node? selectedBoosterButton = null)
    {
        if (_igm.State != InGameState.Play || IsStrictPlayingOrWaiting() || !Goals.HasMoveCount() || !Goals.HasGoal()) return false;
        _igm.BoardCoverManager.Highlight(boosterData.highlightBoard);
        // One that chooses for itself waits for its own button.
        _igm.BoardCoverManager.ShowCover(!boosterData.highlightBoard);
        OnReadyBooster?.Invoke(boosterData, selectedBoosterButton);
        ReadyBoosterData = boosterData;
        _igm.InputController.InputMode = InGameInputMode.Booster;
        return true;
    }

    public void CancelReadyBooster()
    {
        EndAiming();
        ReadyBoosterData = null;
    }

    void EndAiming()
    {
        _igm.InputController.InputMode = InGameInputMode.Normal;
        OnCancelReadyBooster?.Invoke();
        _igm.BoardCoverManager.Highlight(false);
        _igm.BoardCoverManager.ShowCover(false);
    }

    // ---- aiming

    public bool CanRunBooster(Coord coord)
    {
        if (ReadyBoosterData is not { } booster || booster.highlightBoard && _board.GetCellInView(coord) is null) return false;
        return booster.ID switch
        {
            BoosterIDs.DART or BoosterIDs.PARTYBLOWER or BoosterIDs.BOWLING => IsValidBoosterHit(coord),
            BoosterIDs.FORTUNE => IsValidBoosterInput_Fortune(),
            _ => false,
        };
    }

    /// Whether a strike would reach anything in this cell.
    public bool IsValidBoosterHit(Coord coord)
    {
        if (_board.GetCellInView(coord) is not { } cell) return false;
        if (cell.CoverElement is { } cover)
        {
            if (cover.IsValidBoosterHit()) return true;
            if (!cover.IsValidBEBoosterHit()) return false;
        }
        return cell.BaseElement?.IsValidBoosterHit() is true;
    }

    // ---- striking

    /// Shows how it comes; it strikes when its effect says so.
    public void StartBoosterAnimation(Coord coord)
    {
        var booster = ReadyBoosterData!;
        var pos = booster.highlightBoard ? _board.GetWorldPos(coord) : Vector2.Zero;
        EndAiming();
        if (booster.ID == BoosterIDs.DART) World.Sounds.Play("sfx_booster_dart_use");
        else if (booster.ID == BoosterIDs.FORTUNE) World.Sounds.Play("sfx_booster_random_use1");

        // These cross the whole board.
        if (booster.ID == BoosterIDs.PARTYBLOWER) pos.X = 0;
        else if (booster.ID == BoosterIDs.BOWLING) pos.Y = 0;
        var show = IsFastMode() ? null : _igm.ShowEffect($"Effect/Misc/Booster_{booster.ID}", pos);
        StartRoutine(ProcessRunBooster(coord, show?.Find<InGameAnimationCallback>()));
    }

    IEnumerator<Wait> ProcessRunBooster(Coord coord, InGameAnimationCallback? show)
    {
        using var move = Lock(InGameLogicLockType.Booster);
        if (show is not null) using (_igm.HoldTouches(TOPDIMMERID_BOOSTER)) yield return Wait.For(AwaitLaunch(show));
        var id = ReadyBoosterData!.ID;
        using var closed = new CellLocks();
        _dontHitUIDListForRecycle.Clear();
        var hasStruck = id switch
        {
            BoosterIDs.DART => BoosterHit(coord),
            BoosterIDs.PARTYBLOWER => Sweep(coord, Coord.right, "sfx_booster_party_use", closed),
            BoosterIDs.BOWLING => Sweep(coord, Coord.up, "sfx_booster_bowling_use", closed),
            BoosterIDs.FORTUNE => RunBooster_Fortune(),
            _ => false,
        };
        if (closed.Count > 0) yield return Pause(_lockCellDuration);
        closed.Dispose();
        ReadyBoosterData = null;
        // One that met nothing costs nothing.
        if (!hasStruck) yield break;

        ConsumeBooster(id);
        OnUpdateBoosterInfo?.Invoke();
        UnlockFirstSpawn();
        EnabledFall = _touched = _usedBooster = _needCaptureSnapshot = true;
        SetAllIsPlaying(true);
        OnRunBooster?.Invoke();
        if (_hasRemainPrePlayBooster) StartRoutine(ProcessPrePlayBoosterAfterTouch());
    }

    /// One that is cut short strikes all the same.
    static IEnumerator<Wait> AwaitLaunch(InGameAnimationCallback show)
    {
        var hasLaunched = false;
        show.Launch = () => hasLaunched = true;
        while (!hasLaunched && show.Exists() && show.Node.IsActive) yield return Wait.NextFrame;
        show.Launch = null;
    }

    /// From the aimed cell outward to both sides.
    bool Sweep(Coord coord, Coord step, string sound, CellLocks closed)
    {
        if (!IsValidBoosterHit(coord)) return false;
        World.Sounds.Play(sound);
        Strike(coord);
        for (Coord ahead = coord + step, back = coord - step; _board.IsInView(ahead) || _board.IsInView(back); ahead += step, back -= step)
        {
            Strike(ahead);
            Strike(back);
        }
        return true;

        void Strike(Coord at)
        {
            _board.GetBaseElementInView(at)?.BurstAwayFrom(coord);
            if (!BoosterHit(at, _dontHitUIDListForRecycle)) return;
            closed.Add(_board.GetCell(at), BoardCellLockID.Booster);
        }
    }

    /// One strike on one cell; missiles use it too.
    public bool BoosterHit(Coord coord)
    {
        _dontHitUIDListForRecycle.Clear();
        return IsValidBoosterHit(coord) && BoosterHit(coord, _dontHitUIDListForRecycle);
    }

    /// An element that lies in several cells is struck once, unless it takes more.
    bool BoosterHit(Coord coord, List<uint> dontHitUIDList)
    {
        if (_board.GetCellInView(coord) is not { } cell) return false;
        if (cell.CoverElement is { } cover)
        {
            if (Hit(cover)) return true;
            if (!cover.IsValidBEBoosterHit()) return false;
        }
        return Hit(cell.BaseElement);

        bool Hit(AElement? element)
        {
            if (element is null || dontHitUIDList.Contains(element.UID) || !element.IsValidBoosterHit()) return false;
            var (uid, isMulti) = (element.UID, element.IsValidMultiPowerUpHit());
            if (!element.BoosterHit()) return false;
            if (!isMulti) dontHitUIDList.Add(uid);
            return true;
        }
    }
}
