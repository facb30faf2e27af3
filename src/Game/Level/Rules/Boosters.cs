namespace Fernwick;

/// <summary>The boosters of a level. The player chooses a booster with its button and aims it at a cell.
/// A booster that hits nothing is not used up.</summary>
public sealed partial class Boosters(InGameLogic logic) : ALevelRules(logic)
{
    const string TopDimmerIDBooster = "Booster";

    /// <summary>UIDs of the elements that the booster has hit: most large ones are hit only once.</summary>
    readonly List<uint> _struck = [];
    readonly float _lockCellDuration = 0.3f;
    int _lastStruckID;

    public BoosterData? ReadyBoosterData { get; private set; }
    public bool IsBoosterPlaying() => ReadyBoosterData is not null || Board.ContainsLock(InGameLogicLockType.Booster);

    /// <summary>Called with the booster and its button when the player has chosen one.</summary>
    public Action<BoosterData, Node?>? OnReadyBooster { get; set; }
    public Action? OnCancelReadyBooster { get; set; }

    /// <summary>Called when the booster would do nothing in this cell; `Coord.none` for boosters without a target.</summary>
    public Action<Coord>? OnRefuse { get; set; }

    /// <summary>Called when the numbers of boosters have changed.</summary>
    public Action? OnUpdateBoosterInfo { get; set; }

    /// <summary>True while the player has no moves left and plays on with boosters, which may still reach all goals.</summary>
    public bool AreLastHope { get; set; }

    /// <summary>ID of the last booster that was used without any moves left; 0 if there were moves.</summary>
    public int SavedBy => AreLastHope ? _lastStruckID : 0;

    /// <summary>Returns true if the booster can be used now. Without moves, the wheel of fortune is useless: nobody could tap its power-up.</summary>
    public bool CanStrike(int boosterID) => Goals.HasGoal() && (Goals.HasMoveCount() || AreLastHope && boosterID != BoosterIDs.Fortune);

    public void Reset()
    {
        MadePurchase = AreLastHope = false;
        ResetBooster();
    }

    public void ResetBooster()
    {
        if (ReadyBoosterData is not null) CancelReadyBooster();
    }

    // ---- choosing a booster

    public bool ReadyBooster(BoosterData boosterData, Node? selectedBoosterButton = null)
    {
        if (Manager.State != InGameState.Play || Logic.IsStrictPlayingOrWaiting() || !CanStrike(boosterData.ID)) return false;
        Manager.BoardCoverManager.Highlight(boosterData.highlightBoard);
        // Dim the board for a booster without a target, because a button sets it off, and not a tap on the board.
        Manager.BoardCoverManager.ShowCover(!boosterData.highlightBoard);
        OnReadyBooster?.Invoke(boosterData, selectedBoosterButton);
        ReadyBoosterData = boosterData;
        Manager.InputController.InputMode = InGameInputMode.Booster;
        return true;
    }

    public void CancelReadyBooster()
    {
        EndAiming();
        ReadyBoosterData = null;
    }

    /// <summary>Cancels the booster that is being aimed. Returns false if there is none.</summary>
    public bool PutBack()
    {
        if (Manager.InputController.InputMode != InGameInputMode.Booster) return false;
        CancelReadyBooster();
        return true;
    }

    void EndAiming()
    {
        Manager.InputController.InputMode = InGameInputMode.Normal;
        OnCancelReadyBooster?.Invoke();
        Manager.BoardCoverManager.Highlight(false);
        Manager.BoardCoverManager.ShowCover(false);
    }

    // ---- aiming

    public bool CanRunBooster(Coord coord)
    {
        if (ReadyBoosterData is not { } booster || booster.highlightBoard && Board.GetCellInView(coord) is null) return false;
        return booster.ID switch
        {
            BoosterIDs.Dart or BoosterIDs.PartyBlower or BoosterIDs.Bowling => Board.IsValidBoosterHit(coord),
            BoosterIDs.Fortune => IsValidBoosterInput_Fortune(),
            _ => false,
        };
    }

    /// <summary>Returns the cell that a touch aims at. Boosters that cross the whole board accept any place within a row or column: a gap, or a cell
    /// that can't be hit, stands for the nearest cell that can.</summary>
    public Coord FindTarget(Coord touched)
    {
        if (ReadyBoosterData?.ID is not (BoosterIDs.PartyBlower or BoosterIDs.Bowling) || CanRunBooster(touched)) return touched;
        var isRow = ReadyBoosterData.ID == BoosterIDs.PartyBlower;
        var line = Board.CellsInView.ConvertAll(static cell => cell.Coord).FindAll(coord => isRow ? coord.y == touched.y : coord.x == touched.x);
        var isWithin = line.Exists(coord => coord.x <= touched.x && coord.y <= touched.y)
            && line.Exists(coord => coord.x >= touched.x && coord.y >= touched.y);
        return isWithin ? line.Where(CanRunBooster).OrderBy(coord => Coord.Distance(coord, touched)).FirstOrDefault(touched) : touched;
    }

    /// <summary>Called when the booster can't hit anything in this cell: its elements shake, and the booster stays chosen.</summary>
    public void Refuse(Coord coord)
    {
        Board.GetBaseElementInView(coord)?.View?.ShakeHead();
        Board.GetCoverElement(coord)?.View?.ShakeHead();
        World.Sounds.Play("sfx_element_click_wrong");
        OnRefuse?.Invoke(coord);
    }

    // ---- using a booster

    /// <summary>Shows the effect of the booster. The booster hits the board at the "launch" event of this effect.</summary>
    public void StartBoosterAnimation(Coord coord)
    {
        var booster = ReadyBoosterData!;
        var pos = booster.highlightBoard ? Board.GetWorldPos(coord) : Vector2.Zero;
        EndAiming();
        if (booster.ID == BoosterIDs.Dart) World.Sounds.Play("sfx_booster_dart_use");
        else if (booster.ID == BoosterIDs.Fortune) World.Sounds.Play("sfx_booster_random_use1");

        // These effects cross the whole board.
        if (booster.ID == BoosterIDs.PartyBlower) pos.X = 0;
        else if (booster.ID == BoosterIDs.Bowling) pos.Y = 0;
        var show = Logic.IsFastMode() ? null : Manager.ShowEffect($"Effect/Misc/Booster_{booster.ID}", pos);
        StartRoutine(ProcessRunBooster(coord, show?.Find<InGameAnimationCallback>()));
    }

    IEnumerator<Wait> ProcessRunBooster(Coord coord, InGameAnimationCallback? show)
    {
        using var move = Board.Lock(InGameLogicLockType.Booster);
        // Blocks the choice of another booster until this one is used up.
        using var touches = Manager.HoldTouches(TopDimmerIDBooster);
        if (show is not null) yield return Wait.For(AwaitLaunch(show));
        var id = ReadyBoosterData!.ID;
        using var closed = new CellLocks();
        _struck.Clear();
        Goals.ResetClearedPieces();
        var hasStruck = id switch
        {
            BoosterIDs.Dart => Board.BoosterHit(coord),
            BoosterIDs.PartyBlower => Sweep(coord, Coord.right, "sfx_booster_party_use", closed),
            BoosterIDs.Bowling => Sweep(coord, Coord.up, "sfx_booster_bowling_use", closed),
            BoosterIDs.Fortune => RunBooster_Fortune(),
            _ => false,
        };
        if (closed.Count > 0) yield return Logic.Pause(_lockCellDuration);
        closed.Dispose();
        ReadyBoosterData = null;
        // A booster that has hit nothing is not used up.
        if (!hasStruck) yield break;

        _lastStruckID = id;
        ConsumeBooster(id);
        OnUpdateBoosterInfo?.Invoke();
        Logic.Spawner.UnlockFirstSpawn();
        Logic.OnBoosterStruck();
        Logic.PrePlayBoosters.ContinueAfterTouch();
    }

    /// <summary>Waits for the "launch" event of the effect, or for its end if it was interrupted.</summary>
    static IEnumerator<Wait> AwaitLaunch(InGameAnimationCallback show)
    {
        var hasLaunched = false;
        show.Launch = () => hasLaunched = true;
        while (!hasLaunched && show.Exists() && show.Node.IsActive) yield return Wait.NextFrame;
        show.Launch = null;
    }

    /// <summary>Hits all cells of a row or column, from the aimed cell outward to both sides.</summary>
    bool Sweep(Coord coord, Coord step, string sound, CellLocks closed)
    {
        if (!Board.IsValidBoosterHit(coord)) return false;
        World.Sounds.Play(sound);
        Strike(coord);
        for (Coord ahead = coord + step, back = coord - step; Board.IsInView(ahead) || Board.IsInView(back); ahead += step, back -= step)
        {
            Strike(ahead);
            Strike(back);
        }
        return true;

        void Strike(Coord at)
        {
            Board.GetBaseElementInView(at)?.BurstAwayFrom(coord);
            if (!Board.BoosterHit(at, _struck)) return;
            closed.Add(Board.GetCell(at), BoardCellLockID.Booster);
        }
    }
}
