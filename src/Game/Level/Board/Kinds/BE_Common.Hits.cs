namespace Fernwick;

public partial class BE_Common
{
    Routine? _processDisableAfterCompleteGoal;

    // ---- hits

    /// <summary>Returns true if the element is alive and not immune to this hitter.</summary>
    protected bool CanBeHit(Actor hitter) => !_disabled && !IsDead && !IsDestroyed && !IsImmuneTo(hitter);

    protected override bool OnHit() => !_disabled && HitStage(true, CrushGenerateType.Generate);

    public override bool SideMatchHit(Actor hitter, PieceColorType pieceColorType)
    {
        if (!CanBeHit(hitter)) return false;
        if (GetMatchHitType() is not (MatchHitType.Normal or MatchHitType.Color) || !IsValidSideMatchHit(pieceColorType)) return false;
        LastHitter = hitter;
        Hit(pieceColorType);
        return true;
    }

    public override bool RemoteMatchHit(PieceColorType pieceColorType)
    {
        if (!CanBeHit(default) || !IsValidRemoteMatchHit(pieceColorType)) return false;
        LastHitter = default;
        Hit();
        DecreaseReservedRemoteMatchHit();
        View?.PlayAnim_RemoteMatchHit();
        View?.OnHitByRemoteGoal(GetStageData().RemainRemoteGoalCount);
        return true;
    }

    public override bool PowerUpHit(Actor hitter, PowerUpType powerUpType)
    {
        if (!CanBeHit(hitter) || !CanPowerUpHitFrame) return false;
        LastHitter = hitter;
        if (!GetStageData().IsHitBy(powerUpType)) return false;
        Hit();
        return true;
    }

    // ---- losing stages

    public bool HitStage(bool updateView, CrushGenerateType crushGenerateType)
    {
        if (_disabled) return false;
        var data = GetStageData();
        var oldStage = CurrStage;
        if (data.matchHitType == MatchHitType.Remote)
        {
            data.SetRemainRemoteGoalCount(data.RemainRemoteGoalCount - 1);
            if (updateView) UpdateViewRemoteGoal();
            if (data.RemainRemoteGoalCount > 0) return true;
        }
        if (crushGenerateType != CrushGenerateType.None) Generate(data, updateView, crushGenerateType == CrushGenerateType.GenerateAndCrush);

        CurrStage = data.dieByHitStage ? 0 : CurrStage - 1;
        if (CurrStage <= 0)
        {
            _isReadyToDie = true;
            if (WaitsToDie()) CurrStage = 1;
        }
        if (updateView) ShowHit(oldStage);
        if (CurrStage <= 0) DieWithGroup();
        return true;
    }

    /// <summary>Returns true if the element stays at its last stage: for ever, or until a goal, its products or its group are complete.</summary>
    bool WaitsToDie() => _dieType switch
    {
        _ when IsInfiniteGenerator => true,
        DieType.DieAfterAllGroupReadyDie => !Board.IsBEReadyToDie_AllGroup(GetGroupID()),
        DieType.DieAfterConnectedGroupReadyDie => !Board.IsBEReadyToDie_ConnectedGroup(GetGroupID(), Coord),
        _ => false,
    };

    /// <summary>True if the element can create any number of products before it dies.</summary>
    bool IsInfiniteGenerator => _dieType is DieType.NeverDie or DieType.DieAfterCompleteGoal or DieType.DieAfterCompleteGenerate
        or DieType.DisableAfterCompleteGoal or DieType.DisableAfterCompleteGenerate;

    /// <summary>World position of the hit effect.</summary>
    protected virtual Vector2 HitPos => Node.WorldPosition;

    protected void ShowHit(int oldStage)
    {
        if (View is { } view && (!IsDead || _showHitWhenDie))
        {
            if (view.GetStageHitAudioName(CurrStage) is { Length: > 0 } sound) World.Sounds.Play(sound);
            view.OnHit(CurrStage, view.GetStageHitEffectInfo(CurrStage), HitPos);
        }
        if (CurrStage > 0 && CurrStage != oldStage) MoveViewStage();
    }

    void DieWithGroup()
    {
        if (_groupDieType == GroupDieType.Connected) Board.DieBEGroup_Connected(GetGroupID(), Coord, _connectedDieDelay);
        else if (_groupDieType == GroupDieType.All) Board.DieBEGroup_All(GetGroupID());
        else Board.DieBaseElement(this, LastHitter);
    }

    void Generate(BaseElementStageData data, bool updateView, bool andCrush)
    {
        var id = data.generateByHitStage_ID;
        var isBase = ElementIDs.IsBaseElementID(id);
        // If the maker can create any number of products, power-ups and boosters can't hit the product in this move: otherwise the maker and the
        // product could set each other off for ever.
        var product = new Products.Product(id, data.generateByHitStage_Stage, AsActor, LastHitter, data.generateByHitStage_Delay, andCrush,
            _crushPowerUpType, _dieType == DieType.Normal ? 0 : Rules.MoveUID);
        switch (data.elementGenerateType)
        {
            case ElementGenerateType.Distance when isBase:
                Board.Products.SetBaseElementsInDistance(product, Coord, data.generateByHitStage_Distance);
                break;
            case ElementGenerateType.Distance:
                Board.Products.SetCoverElementsInDistance(product, Coord, data.generateByHitStage_Distance);
                break;
            case ElementGenerateType.Random when isBase:
                Board.Products.ThrowBaseElementToRandomCoord(this, product, data.generateByHitStage_ThrownActionName);
                break;
            case ElementGenerateType.Random:
                Board.Products.ThrowCoverElementToRandomCoord(this, product, data.generateByHitStage_ThrownActionName);
                break;
            case ElementGenerateType.OffsetList when isBase:
                Board.Products.SetBaseElementsOnOffsetList(product, Coord, data.generateByHitStage_OffsetList);
                break;
            case ElementGenerateType.OffsetList:
                Board.Products.SetCoverElementsOnOffsetList(product, Coord, data.generateByHitStage_OffsetList);
                break;
            case ElementGenerateType.Goal:
                var groupGoalID = ElementResManager.GetElementResource(id)?.GroupGoalID ?? 0;
                Rules.ObtainGoal(updateView ? MakeGoal(id, groupGoalID) : new(this, id, groupGoalID, default));
                break;
        }
    }

    // ---- crushing: the element loses all stages at once, and each stage creates its products

    public override bool Crush(Actor hitter, PowerUpType powerUpType, out bool applied)
    {
        applied = false;
        if (CrushHitType == CrushHitType.PowerUpHit)
        {
            PowerUpHit(hitter, PowerUpType.Line);
            applied = true;
            return false;
        }
        if (CrushHitType != CrushHitType.Die || IsNeverDie()) return false;
        LastHitter = hitter;
        (_isCrush, _crushPowerUpType) = (true, powerUpType);
        CrushRemainStages();
        if (!IsDead)
        {
            // The element has lost stages, but stays on the board.
            _isCrush = false;
            UpdateView();
        }
        applied = true;
        if (IsValidSpread()) Rules.AddHitSpreadElementID(ID);
        return true;
    }

    public void CrushRemainStages()
    {
        // A disabled element keeps its stages: a loop that runs until they are gone would never end. Crushing may complete the goal that disables it.
        for (var stage = GetStage(); stage > 0 && !_disabled; stage--)
        {
            var diesByIt = GetStageData(stage).dieByHitStage;
            CrushStage();
            if (diesByIt || CurrStage <= 0) return;
        }
    }

    /// <summary>Crushes the current stage only.</summary>
    protected virtual void CrushStage() => HitStage(false, CrushGenerateType);

    // ---- when a goal or a generation is complete

    public override bool CheckAfterCompleteGoal(int goalID)
    {
        if (_disabled || !IsOwnGoal(goalID)) return false;
        switch (_dieType)
        {
            case DieType.DieAfterCompleteGoal:
                Board.DieBaseElement(this);
                return true;
            case DieType.DisableAfterCompleteGoal:
                if (_processDisableAfterCompleteGoal is not { IsRunning: true })
                    _processDisableAfterCompleteGoal = StartRoutine(DisableInNextFrame());
                return true;
            default:
                return false;
        }
    }

    bool IsOwnGoal(int goalID) => goalID == ID || goalID == GroupGoalID || goalID == GetStageData().generateByHitStage_ID;

    IEnumerator<Wait> DisableInNextFrame()
    {
        _disabled = true;
        using (Board.Lock(InGameLogicLockType.DisableForAfterCompleteGoal)) yield return Wait.NextFrame;
        ShowDisabled();
    }

    void ShowDisabled()
    {
        if (View?.DisableAudioName is { Length: > 0 } sound) World.Sounds.Play(sound);
        MoveViewStage();
    }

    public override bool CheckAfterCompleteGenerate(int goalID)
    {
        var generated = ElementResManager.GetElementResource(GetStageData().generateByHitStage_ID);
        if (!IsOwnGoal(goalID) && !(generated?.offspringData.guaranteedGoals.Contains(goalID) ?? false)) return false;
        switch (_dieType)
        {
            case DieType.DieAfterCompleteGenerate:
                Board.DieBaseElement(this);
                return true;
            case DieType.DisableAfterCompleteGenerate:
                if (_disabled) return true;
                _disabled = true;
                ShowDisabled();
                return true;
            default:
                return false;
        }
    }
}
