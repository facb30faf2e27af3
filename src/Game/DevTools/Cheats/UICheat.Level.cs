namespace Fernwick;

/// <summary>Commands for the level that is played.</summary>
public sealed partial class UICheat
{
    Dictionary<string, Func<CheatLine, bool>> LevelCommands => new()
    {
        ["win"] = Win, ["lose"] = Lose,
        ["setingamemove"] = SetInGameMoveCount, ["setingamegoal"] = SetInGameGoalCount, ["setingamebooster"] = SetInGameBoosterCount,
        ["undo"] = Undo, ["redo"] = Redo, ["setcombination2"] = SetCombination2, ["changetrydifficulty"] = ChangeTryDifficulty,
        ["changebaseelement"] = line => ChangeElement(line, false), ["changecoverelement"] = line => ChangeElement(line, true),
        ["printboard"] = PrintBoard, ["test"] = Test,
        ["drawelement"] = DrawElement, ["connectpieces"] = ConnectPieces,
        ["setskill"] = SetSkill, ["testshoot"] = TestShoot,
    };

    /// <summary>Level that is played; null outside of a level.</summary>
    static InGameManager? Level => PageManager.I.GetCurrPageData() is { PageID: PageID.InGame } ? InGameManager.I : null;

    /// <summary>Shows whether the console works.</summary>
    static bool Test(CheatLine line)
    {
        if (Level is null || line.GetNumber(1) is not { } number) return false;
        return Note($"test. Input : ${number}");
    }

    bool Win(CheatLine line) => End(ResultID.Clear, InGameFailType.None);
    bool Lose(CheatLine line) => End(ResultID.Fail, InGameFailType.NormalFail);

    /// <summary>Ends the level. Closes all popups first, because open options would stop the level's time.</summary>
    bool End(ResultID result, InGameFailType failType)
    {
        if (Level is not { State: InGameState.Play } level) return false;
        PopupManager.I.ClearPopups();
        level.Logic.Spawner.UnlockFirstSpawn();
        level.Result(result, failType);
        return Note(result == ResultID.Clear ? "Win." : "Lose.");
    }

    bool SetInGameMoveCount(CheatLine line)
    {
        if (Level is not { } level || line.GetNumber(1) is not { } moves) return false;
        level.GoalManager.SetMoveCount(moves);
        level.Logic.CaptureSnapshot();
        return Note($"SetMoveCount. MoveCount : {moves}");
    }

    bool SetInGameGoalCount(CheatLine line)
    {
        if (Level is not { } level || line.GetNumber(1) is not { } goal || line.GetNumber(2) is not { } count) return false;
        level.GoalManager.SetGoalCount(goal, count);
        level.Logic.BlockerScores.UpdateRemainBlockerScore();
        level.Logic.CaptureSnapshot();
        return Note($"SetGoalCount. GoalID : {goal}, GoalCount : {count}");
    }

    /// <summary>Sets the number of a booster in the level, and in the player's record.</summary>
    bool SetInGameBoosterCount(CheatLine line)
    {
        if (Level is not { } level || line.GetNumber(1) is not { } booster || line.GetNumber(2) is not { } count) return false;
        if (level.BoosterManager.BoosterInfos.Exists(info => info.ID == booster)) level.BoosterManager.SetBoosterCount(booster, count);
        level.Logic.Boosters.OnUpdateBoosterInfo?.Invoke();
        level.Logic.CaptureSnapshot();
        ProtocolManager.I.Ask<Protocol_Cheat_InGameBooster.ResponseParam>(ProtocolID.Cheat_InGameBooster,
            new Protocol_Cheat_InGameBooster.RequestParam { boosterID = booster, boosterCount = count },
            _ => Note($"SetBoosterCount. BoosterID : {booster}, BoosterCount : {count}"), static _ => Refuse("Invalid cheat"));
        return true;
    }

    /// <summary>Takes back the last move. Works only without quick taps (`impatientInput`), because only then each move is recorded.</summary>
    bool Undo(CheatLine line)
    {
        if (Level is not { } level || !level.Logic.IsValidUndo()) return false;
        level.Logic.Undo();
        return Note("Undo.");
    }

    bool Redo(CheatLine line)
    {
        if (Level is not { } level || !level.Logic.IsValidRedo()) return false;
        level.Logic.Redo();
        return Note("Redo.");
    }

    bool SetCombination2(CheatLine line)
    {
        if (Level is not { } level || line.GetSwitch(1) is not { } isOn) return false;
        level.StartInfo.combination2 = isOn;
        return Note($"SetCombination2 : {isOn}");
    }

    bool ChangeTryDifficulty(CheatLine line)
    {
        if (Level is not { } level || line.GetNumber(1) is not { } difficulty) return false;
        level.Logic.Difficulty.ChangeTryDifficulty(difficulty);
        return Note("ChangeTryDifficulty.");
    }

    // ---- the level's skill

    /// <summary>Restarts the level with this skill.</summary>
    static bool SetSkill(CheatLine line)
    {
        if (Level is not { State: InGameState.Play } level || line.GetNumber(1) is not { } id) return false;
        if (id != 0 && DataManager.I.GetSkillData(id) is null) return false;
        level.StartInfo.inGameSkillID = id;
        level.FreeRestart();
        return true;
    }

    /// <summary>Tests the level's skill: shoots at the cell that the line names, or else at as many cells as the skill usually hits.</summary>
    static bool TestShoot(CheatLine line)
    {
        if (Level?.SkillManager.Skill is not InGameSkill_GeneralMissile skill) return false;
        Level.Logic.Spawner.UnlockFirstSpawn();
        if (line.Count < 2) skill.TestMultiShoot();
        else if (line.GetNumber(1) is { } x && line.GetNumber(2) is { } y && Level.Board.GetCellInView(new(x, y)) is { } cell)
            skill.TestShoot(cell.Coord);
        else return false;
        return true;
    }

    // ---- the board

    /// <summary>Logs the elements, the covers, the size of each piece's group, and the locks.</summary>
    bool PrintBoard(CheatLine line)
    {
        if (Level is not { } level) return false;
        level.Board.PrintBaseElementIDs();
        level.Board.PrintCoverElementIDs();
        level.Board.PrintPieceConnectedCounts();
        level.Board.PrintLockedCells();
        level.Board.PrintLockTypeList();
        level.Logic.BoardMaker.PrintIsolatedCount();
        return true;
    }

    /// <summary>Shuffles the pieces as at the start of the level.</summary>
    static bool ConnectPieces(CheatLine line)
    {
        if (Level is not { State: InGameState.Play, Logic: var logic } level) return false;
        level.WhenAtRest(() =>
        {
            logic.BoardMaker.TestShuffleForInitConnection();
            logic.BoardMaker.PrintIsolatedCount();
            logic.PieceForms.UpdatePieceForm();
            logic.CaptureSnapshot();
        });
        return true;
    }

    static bool ChangeElement(CheatLine line, bool isCover) =>
        Level is { } level && line.GetNumber(1) is { } x && line.GetNumber(2) is { } y && line.GetNumber(3) is { } id
            && (line.Count > 4 ? line.GetNumber(4) : 1) is { } stage && ChangeElement(level, new(x, y), id, stage, isCover);

    /// <summary>Puts the element into all cells that the finger crosses during the next touch.</summary>
    static bool DrawElement(CheatLine line)
    {
        if (Level is not { } level || line.GetNumber(1) is not { } id || ElementResManager.GetElementResource(id) is null) return false;
        if ((line.Count > 2 ? line.GetNumber(2) : 1) is not { } stage || stage < 1) return false;
        var (input, last) = (level.InputController, Coord.none);
        input.OnTouchForEdit += Draw;
        input.InputMode = InGameInputMode.Edit_Drag;
        return true;

        void Draw(Coord coord, bool isDrawing, bool hasLeft)
        {
            if (!hasLeft && coord != last) ChangeElement(level, last = coord, id, stage, ElementIDs.IsCoverElementID(id));
            if (!hasLeft || last == Coord.none) return;
            input.OnTouchForEdit -= Draw;
            input.InputMode = InGameInputMode.Normal;
        }
    }

    /// <summary>Puts a base element or a cover into a cell, and removes those of the same sort that lie in its way.
    /// ID 0 only removes the one in this cell.</summary>
    static bool ChangeElement(InGameManager level, Coord coord, int id, int stage, bool isCover)
    {
        if (level.Board.GetCell(coord) is null) return false;
        if (id == 0 || isCover && id == ElementIDs.NoCover)
        {
            if (!Remove(coord)) return false;
        }
        else
        {
            if (stage < 1 || id < 0 || ElementIDs.IsCoverElementID(id) != isCover
                || ElementResManager.GetElementResource(id) is not { } element || !element.IsReal()) return false;
            foreach (var offset in element.MakeCoordOffsetList(stage)) Remove(coord + offset);
            if (isCover) level.Board.SetCoverElement(id, coord, stage);
            else level.Board.SetBaseElement(id, coord, stage);
        }
        level.Logic.CaptureSnapshot();
        level.Logic.PieceForms.UpdateConnectedElementShape();
        level.Logic.PieceForms.UpdatePieceForm();
        return true;

        bool Remove(Coord place)
        {
            if ((isCover ? level.Board.GetCoverElement(place) : (AElement?)level.Board.GetBaseElement(place)) is null) return false;
            if (isCover) level.Board.DestroyCoverElement(place);
            else level.Board.DestroyBaseElement(place);
            return true;
        }
    }
}
