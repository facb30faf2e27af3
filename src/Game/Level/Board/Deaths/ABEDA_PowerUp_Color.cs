namespace Fernwick;

/// <summary>Sends a beam to every piece of one colour, and then hits all these pieces. In a combination with a line or area power-up, each piece
/// first becomes such a power-up, and these go off one after another. Meanwhile, no element falls, and no new ones appear.</summary>
public abstract class ABEDA_PowerUp_Color : ABEDA_PowerUp
{
    const string EffectPath = "Effect/ElementDie/PowerUp_Color/";
    const string WhirlSound = "sfx_powerup_colorBall_whirl";

    readonly record struct BeamInfo(BeamForPowerUpColor? Beam, AElement Piece, int ReplaceBEID);

    float _beamDelay = 0.2f, _hitDelay = 0.1f, _powerUpDelay = 0.2f, _powerUpTerm = 0.1f, _unlockDelay = 0.3f;

    /// <summary>`_createBeamSpeed`: beams per second at the beginning. `_accelCreateBeamSpeed`: increase of that number in each second, once there
    /// were `_accelCreateBeamSpeedPieceCountThreshold` beams.</summary>
    float _createBeamSpeed = 30, _accelCreateBeamSpeed = 50;
    int _accelCreateBeamSpeedPieceCountThreshold = 20;

    readonly List<uint> _targetUIDs = [], _newPowerUpUIDs = [], _uidsToStrike = [], _frozenUIDs = [], _dontHitUIDList = [];
    readonly List<BeamInfo> _beams = [];
    IDisposable? _spawnLock;
    readonly List<Node> _shownEffects = [];

    /// <summary>Covers that take the hit for the piece below them. Key: UID of the cover. Value: UID of the piece.</summary>
    readonly Dictionary<uint, uint> _pieceOfCover = [];

    /// <summary>Returns the ID of the power-up that the next piece becomes, or 0 if the piece is only hit.</summary>
    protected abstract int GetNextReplaceBEID();

    protected override IEnumerator<Wait> OnProcessRun()
    {
        _targetUIDs.Clear();
        _newPowerUpUIDs.Clear();
        _uidsToStrike.Clear();
        _frozenUIDs.Clear();
        _dontHitUIDList.Clear();
        _beams.Clear();
        _pieceOfCover.Clear();
        var color = Element.GetPieceColorType();

        Show("Charge");
        Show($"Anim_{color}");
        _spawnLock = Board.LockSpawn(SpawnLockID.BEDA_PowerUp_Color);
        (Board.SetBaseElement(ElementIDs.Dummy, Element.Coord, origin: new(Self)) as BE_Dummy)?.SetPowerUpID(Self.ID);
        FreezeBoard(color);
        World.Sounds.Play(WhirlSound);
        yield return Rules.Pause(_beamDelay);

        yield return Wait.For(SendBeams());
        while (_beams.Exists(static info => info.Beam is { IsConnected: false, IsActive: true })) yield return Wait.NextFrame;
        yield return Rules.Pause(_hitDelay);

        World.Sounds.Stop(WhirlSound);
        World.Sounds.Play("sfx_powerup_colorBall_explode");
        ReturnObjects();
        if (!Rules.IsFastMode()) Manager.ShowEffect($"{EffectPath}Burst_{color}", Node.WorldPosition);
        Strike(color);
        CallOnAddSkillPointTiming();
        yield return Rules.Pause(_powerUpDelay);

        yield return Wait.For(LaunchPowerUps());
        yield return Rules.Pause(_unlockDelay);
    }

    void Show(string effect)
    {
        if (Rules.IsFastMode() || Manager.ShowEffect(EffectPath + effect, Node.WorldPosition) is not { } shown) return;
        _shownEffects.Add(shown);
    }

    // ---- the targets

    void FreezeBoard(PieceColorType color)
    {
        foreach (var cell in Board.CellsInView)
        {
            if (cell.BaseElement is not { LockedForPowerUp: false } element) continue;
            if (!element.LockedForFalling)
            {
                element.SetLockedForFalling(true);
                _frozenUIDs.Add(element.UID);
            }
            if (element.ID == ElementIDs.Dummy) Locks.Add(cell, BoardCellLockID);
            else if (!element.IsPiece() || element.GetPieceColorType() != color || !IsReachable(cell.CoverElement)) continue;
            element.SetLockedForPowerUp(true);
            _targetUIDs.Add(element.UID);
        }
        SortByPlace(_targetUIDs);
    }

    /// <summary>Returns false if the cover neither lets the beam through nor takes the hit itself.</summary>
    bool IsReachable(ACoverElement? cover) => cover is null || cover.IsValidBEHitByPowerUp(PowerUpType) || cover.IsValidPowerUpHit(PowerUpType);

    /// <summary>Sorts by row from the top, then from left to right. Elements that no longer exist come last.</summary>
    void SortByPlace(List<uint> uids) => uids.Sort((a, b) => PlaceOf(a).CompareTo(PlaceOf(b)));

    int PlaceOf(uint uid) => Board.GetElement(uid) is { Coord: var coord } ? coord.x - coord.y * Coord.KeyUnit : int.MaxValue;

    // ---- the beams

    /// <summary>Sends the beams in random order: first at an even rate, then faster and faster.</summary>
    IEnumerator<Wait> SendBeams()
    {
        var isFast = Rules.IsFastMode();
        var pool = new List<uint>(_targetUIDs);
        var replacements = pool.ConvertAll(_ => GetNextReplaceBEID());
        var evenTime = _accelCreateBeamSpeedPieceCountThreshold / _createBeamSpeed;
        var elapsed = 0f;
        while (pool.Count > 0)
        {
            var index = World.Random.Range(0, pool.Count);
            var (uid, replacement) = (pool[index], replacements[index]);
            pool.RemoveAt(index);
            replacements.RemoveAt(index);
            if (Board.GetElement(uid) is not { } target || Board.GetCellInView(target.Coord) is not { } cell || !IsReachable(cell.CoverElement))
                continue;
            Locks.Add(cell, BoardCellLockID);
            var beam = isFast ? null : InstantiateBeam();
            _beams.Add(new(beam, target, replacement));
            if (beam is null) OnBeamConnected(uid);
            else beam.Connect(target, OnBeamConnected);
            while (!isFast && _beams.Count >= (int)(RateAt(elapsed) * elapsed))
            {
                elapsed += World.Clock.Delta;
                yield return Wait.NextFrame;
            }
        }

        float RateAt(float time) => _beams.Count > _accelCreateBeamSpeedPieceCountThreshold && time > evenTime
            ? _createBeamSpeed + (time - evenTime) * _accelCreateBeamSpeed : _createBeamSpeed;
    }

    BeamForPowerUpColor? InstantiateBeam()
    {
        var beam = Manager.ShowEffect(EffectPath + "Beam", Node.WorldPosition)?.Get<BeamForPowerUpColor>();
        if (beam is not null) _shownEffects.Add(beam.Node);
        return beam;
    }

    void OnBeamConnected(uint pieceUID)
    {
        if (Board.GetElement(pieceUID) is not { } piece) return;
        var info = _beams.Find(info => info.Piece == piece);
        var replacement = info.ReplaceBEID;
        info.Beam?.ShowDestroy();
        if (Board.GetCoverElement(piece.Coord) is { } cover && cover.IsValidPowerUpHit(PowerUpType))
        {
            cover.SetLockedForPowerUp(true);
            _uidsToStrike.Add(cover.UID);
            _pieceOfCover[cover.UID] = pieceUID;
            ShowHeld(piece);
        }
        else if (replacement != 0) Replace((ABaseElement)piece, replacement);
        else
        {
            _uidsToStrike.Add(pieceUID);
            ShowHeld(piece);
        }
    }

    void ShowHeld(AElement element)
    {
        if (!Rules.IsFastMode()) element.PlayCCBeamConnectTween();
    }

    void Replace(ABaseElement piece, int replacement)
    {
        var coord = piece.Coord;
        Board.DieBaseElement(piece, Self, showEffect: false);
        if (Board.SetBaseElement(replacement, coord, origin: new(Self)) is not { } powerUp)
        {
            Log.Error("Board",
                $"Failed to change element (piece -> powerUp). PowerUpID : {replacement}, Coord : {coord}, Color : {piece.GetPieceColorType()}");
            return;
        }
        _newPowerUpUIDs.Add(powerUp.UID);
        ShowHeld(powerUp);
        Manager.MissionManager.AddGeneratedPowerUp(replacement, powerUp);
    }

    // ---- the strike

    void Strike(PieceColorType color)
    {
        foreach (var cell in Board.CellsInView)
            if (cell.BaseElement is { } element && cell.CoverElement is { } cover && !cover.IsValidBEMatchHit())
                _dontHitUIDList.Add(element.UID);
        if (PowerUpType == PowerUpType.Color) Board.TriggerMatchHit(Element.Coord, Self, color, _dontHitUIDList);

        // Strike column by column, and within a column in the reverse order of the beams.
        for (var x = Board.MinCoordInView.x; x <= Board.MaxCoordInView.x; x++)
        {
            for (var i = _uidsToStrike.Count - 1; i >= 0; i--)
            {
                var element = Board.GetElement(_uidsToStrike[i]);
                if (element is not null && element.Coord.x != x) continue;
                _uidsToStrike.RemoveAt(i);
                if (element is not null) Strike(element, color);
            }
        }
        if (_uidsToStrike.Count > 0)
            Log.Error("Board", $"BEDA_PowerUpColor coudn't hit all elements. RemainCount : {_uidsToStrike.Count}");
    }

    void Strike(AElement element, PieceColorType color)
    {
        var (coord, isPiece) = (element.Coord, element.IsPiece());
        element.SetLockedForPowerUp(false);
        var held = _pieceOfCover.TryGetValue(element.UID, out var pieceUID) ? Board.GetElement(pieceUID) : element;
        held?.SetLockedForPowerUp(false);
        held?.StopCCBeamConnectTween();
        if (element.ElementType == ElementType.Base && Board.GetCoverElement(coord) is { } cover)
        {
            if (cover.IsValidPowerUpHit(PowerUpType)) cover.PowerUpHit(Self, PowerUpType);
            else if (!cover.IsValidBEHitByPowerUp(PowerUpType)) return;
        }
        element.PowerUpHit(Self, PowerUpType);
        if (isPiece) Board.TriggerMatchHit(coord, Self, color, _dontHitUIDList);
    }

    // ---- the power-ups that the pieces became

    IEnumerator<Wait> LaunchPowerUps()
    {
        SortByPlace(_newPowerUpUIDs);
        foreach (var uid in _newPowerUpUIDs)
        {
            if (Board.GetElement(uid) is not { LockedForPowerUp: false } powerUp) continue;
            powerUp.StopCCBeamConnectTween();
            powerUp.PowerUpHit(Self, PowerUpType);
            yield return Rules.Pause(_powerUpTerm);
        }
    }

    protected override void PostAction_BeforeDestroy()
    {
        foreach (var uid in _frozenUIDs) Board.GetElement(uid)?.SetLockedForFalling(false);
        foreach (var uid in _targetUIDs)
        {
            if (Board.GetElement(uid) is not { } spared) continue;
            spared.SetLockedForPowerUp(false);
            spared.StopCCBeamConnectTween();
        }
        foreach (var uid in _uidsToStrike) Board.GetElement(uid)?.SetLockedForPowerUp(false);
        // Kill the dummies that are left because a cover took the hit for them.
        foreach (var uid in _targetUIDs)
            if (Board.GetElement(uid) is BE_Dummy { IsDead: false } dummy) Board.DieBaseElement(dummy, Self);
        _spawnLock?.Dispose();
    }

    void ReturnObjects()
    {
        foreach (var effect in _shownEffects) if (effect.Exists()) Manager.ReturnEffect(effect);
        _shownEffects.Clear();
    }

    protected override void OnStop()
    {
        _spawnLock?.Dispose();
        ReturnObjects();
    }
}

public sealed class BEDA_PowerUp_Color : ABEDA_PowerUp_Color
{
    protected override int GetNextReplaceBEID() => 0;
}

public sealed class BEDA_PowerUp_Color_Area : ABEDA_PowerUp_Color
{
    protected override int GetNextReplaceBEID() => ElementIDs.PowerUpArea;
}

/// <summary>Turns the pieces alternately into horizontal and vertical power-ups.</summary>
public sealed class BEDA_PowerUp_Color_Line : ABEDA_PowerUp_Color
{
    LineDirType _lineDirType = LineDirType.Horizontal;

    protected override void OnRun()
    {
        _lineDirType = LineDirType.Horizontal;
        base.OnRun();
    }

    protected override int GetNextReplaceBEID()
    {
        var id = ElementIDs.GetPowerUpID_Line(_lineDirType);
        _lineDirType = _lineDirType == LineDirType.Horizontal ? LineDirType.Vertical : LineDirType.Horizontal;
        return id;
    }
}
