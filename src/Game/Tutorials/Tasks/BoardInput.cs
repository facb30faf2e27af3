namespace Fernwick;

/// <summary>Base of the steps in a level. These steps end when the player leaves the level.</summary>
public abstract class ABoardTask : ATreeTask
{
    protected InGameManager Level => World.Get<InGameManager>();
    protected Board Board => Level.Board;

    /// <summary>Returns the cells of a rectangle, row by row from the lower left.
    /// Returns null and logs an error if `to` lies below or left of `from`.</summary>
    protected IEnumerable<BoardCell>? CellsBetween(Coord from, Coord to)
    {
        if (to.x >= from.x && to.y >= from.y)
            return Board.CellsInView.Where(cell => cell.Coord.x >= from.x && cell.Coord.x <= to.x && cell.Coord.y >= from.y && cell.Coord.y <= to.y);
        Log.Error("Tutorial", $"Invalid range. From : {from}, To : {to}");
        return null;
    }
}

/// <summary>Lets the player tap these cells only, or all cells if none are given.</summary>
public sealed class EnableTouchBoard : ABoardTask
{
    SharedCoordList? _whiteCoordList = null;

    protected override void OnStart()
    {
        var input = Level.InputController;
        input.Enable();
        input.ClearWhiteCoordList();
        foreach (var coord in _whiteCoordList?.Get(Tree) ?? []) input.AddWhiteCoord(coord);
        Tree.Note(nameof(EnableTouchBoard), input.ClearWhiteCoordList);
    }
}

/// <summary>Lets the player tap only the cells of this rectangle, corners included.</summary>
public sealed class EnableTouchBoardRange : ABoardTask
{
    SharedCoord _from = new(Coord.zero), _to = new(Coord.zero);

    protected override void OnStart()
    {
        if (CellsBetween(_from.Get(Tree), _to.Get(Tree)) is not { } cells) return;
        var input = Level.InputController;
        input.Enable();
        input.ClearWhiteCoordList();
        foreach (var cell in cells) input.AddWhiteCoord(cell.Coord);
        Tree.Note(nameof(EnableTouchBoard), input.ClearWhiteCoordList);
    }
}

/// <summary>Blocks all touches of the board until another step allows some, or the lesson ends.</summary>
public sealed class DisableTouchBoard : ABoardTask
{
    protected override void OnStart()
    {
        var input = Level.InputController;
        input.Disable();
        input.ClearWhiteCoordList();
        Tree.Note(nameof(DisableTouchBoard), input.Enable);
    }
}

/// <summary>Waits for the player's next move of any kind.</summary>
public sealed class WaitTouchBoard : ABoardTask
{
    protected override void OnStart()
    {
        Status = TreeStatus.Running;
        Level.Logic.OnInputted += OnInputted;
    }

    void OnInputted(Coord coord) => Status = TreeStatus.Success;
    protected override void OnEnd() => Level.Logic.OnInputted -= OnInputted;
}

/// <summary>Keeps a text on the screen for a moment if the player has moved before the text could be read. Ends early at the next move.</summary>
public sealed class LetRead : ABoardTask
{
    const float Seconds = 4;

    double _end;
    int _moves;

    protected override void OnStart()
    {
        if (TutorialManager.I.CanBeRead) return;
        (Status, _end, _moves) = (TreeStatus.Running, World.Clock.Now + Seconds, Level.GoalManager.ElapsedMoveCount);
    }

    protected override TreeStatus OnUpdate() =>
        World.Clock.Now < _end && Level.GoalManager.ElapsedMoveCount == _moves ? TreeStatus.Running : TreeStatus.Success;
}

/// <summary>Waits until the player has taken a booster of any kind.</summary>
public sealed class WaitBoosterInHand : ABoardTask
{
    protected override void OnStart() => Status = TreeStatus.Running;
    protected override TreeStatus OnUpdate() => Level.Logic.Boosters.ReadyBoosterData is null ? TreeStatus.Running : TreeStatus.Success;
}

/// <summary>Waits until the booster in hand is used or put back.</summary>
public sealed class WaitBoosterAimed : ABoardTask
{
    protected override void OnStart() => Status = TreeStatus.Running;
    protected override TreeStatus OnUpdate() => Level.InputController.InputMode == InGameInputMode.Booster ? TreeStatus.Running : TreeStatus.Success;
}

/// <summary>Waits until the player has used a booster. Succeeds at once if no level is played.</summary>
public sealed class WaitUseBooster : ABoardTask
{
    InputController? _input;

    protected override void OnStart()
    {
        _input = InGameManager.I?.InputController;
        if (_input is null) return;
        Status = TreeStatus.Running;
        _input.OnUsedBooster += OnUsedBooster;
    }

    void OnUsedBooster(int boosterID) => Status = TreeStatus.Success;

    protected override void OnEnd()
    {
        if (_input is not null) _input.OnUsedBooster -= OnUsedBooster;
    }
}

/// <summary>Waits until the board has come to rest after a move.</summary>
public sealed class WaitEndMove : ABoardTask
{
    protected override void OnStart()
    {
        Status = TreeStatus.Running;
        Level.Logic.OnEndedStrictPlaying += OnEndedStrictPlaying;
    }

    void OnEndedStrictPlaying() => Status = TreeStatus.Success;
    protected override void OnEnd() => Level.Logic.OnEndedStrictPlaying -= OnEndedStrictPlaying;
}

/// <summary>Sets the direction of new firecrackers until the lesson ends.</summary>
public sealed class SetFixedLineDir : ABoardTask
{
    SharedValue<LineDirType> _lineDirType = LineDirType.None;

    protected override void OnStart()
    {
        var logic = Level.Logic;
        logic.PowerUps.FixedLineDir = _lineDirType.Get(Tree);
        Tree.Note(nameof(SetFixedLineDir), () => logic.PowerUps.FixedLineDir = LineDirType.None);
    }
}
