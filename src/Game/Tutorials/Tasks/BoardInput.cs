namespace Fernwick;

/// Steps of a level's lesson: they end with the level.
public abstract class ABoardTask : ATreeTask
{
    protected InGameManager Level => World.Get<InGameManager>();
    protected Board Board => Level.Board;

    /// Row by row from the lower left one. None, and a word in the log, when the corners are the wrong way round.
    protected IEnumerable<BoardCell>? CellsBetween(Coord from, Coord to)
    {
        if (to.x >= from.x && to.y >= from.y)
            return Board.CellsInView.Where(cell => cell.Coord.x >= from.x && cell.Coord.x <= to.x && cell.Coord.y >= from.y && cell.Coord.y <= to.y);
        Log.Error("Tutorial", $"Invalid range. From : {from}, To : {to}");
        return null;
    }
}

/// Only these cells can be tapped; without any, all of them.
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

/// Only cells in this rectangle can be tapped, corners included.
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

/// The board takes no touch at all until another step allows some, or the lesson ends.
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

/// The next move, whichever it is.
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

/// Words that the move they ask for has outrun stay until they can have been read, or the next move.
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

/// Until the player has taken a booster, whichever it is.
public sealed class WaitBoosterInHand : ABoardTask
{
    protected override void OnStart() => Status = TreeStatus.Running;
    protected override TreeStatus OnUpdate() => Level.Logic.Boosters.ReadyBoosterData is null ? TreeStatus.Running : TreeStatus.Success;
}

/// Until it is thrown, or lies at its place again.
public sealed class WaitBoosterAimed : ABoardTask
{
    protected override void OnStart() => Status = TreeStatus.Running;
    protected override TreeStatus OnUpdate() => Level.InputController.InputMode == InGameInputMode.Booster ? TreeStatus.Running : TreeStatus.Success;
}

/// Until the player has used it. Without a level there is nothing to wait for.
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

/// Until the board has come to rest after a move.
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

/// New crackers lie in this direction.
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
