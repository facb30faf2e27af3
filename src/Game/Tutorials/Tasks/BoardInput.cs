namespace Fernwick;

/// Steps of a level's lesson: they end with the level.
public abstract class ABoardTask : ATreeTask
{
    protected InGameManager Level => World.Get<InGameManager>();
    protected Board Board => Level.Board;
}

/// Only these cells can be tapped; without any, all of them.
public sealed class EnableTouchBoard : ABoardTask
{
    SharedCoordList _whiteCoordList = new([]);

    protected override void OnStart()
    {
        var input = Level.InputController;
        input.Enable();
        input.ClearWhiteCoordList();
        foreach (var coord in _whiteCoordList.Get(Tree)) input.AddWhiteCoord(coord);
        Tree.Note(nameof(EnableTouchBoard), input.ClearWhiteCoordList);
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

/// Until the player has taken a booster, whichever it is.
public sealed class WaitBoosterInHand : ABoardTask
{
    protected override void OnStart() => Status = TreeStatus.Running;
    protected override TreeStatus OnUpdate() => Level.Logic.Boosters.ReadyBoosterData is null ? TreeStatus.Running : TreeStatus.Success;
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
    LineDirType _lineDirType = LineDirType.Horizontal;

    protected override void OnStart()
    {
        var logic = Level.Logic;
        logic.PowerUps.FixedLineDir = _lineDirType;
        Tree.Note(nameof(SetFixedLineDir), () => logic.PowerUps.FixedLineDir = LineDirType.None);
    }
}
