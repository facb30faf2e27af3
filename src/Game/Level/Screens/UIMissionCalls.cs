namespace Fernwick;

/// Shows in a level what a win there would bring, as soon as enough was done for it: the last square of a bingo line, or a wagon of the parade.
public sealed class UIMissionCalls : Component
{
    UIBingoCall _bingo = null!;

    /// Stands in the same place, and comes first.
    Node _wish = null!;
    UIParadeTrain _parade = null!;
    float _way = 2400, _seconds = 8;

    InGameManager _level = null!;
    bool _hasToldBingo, _hasToldParade;

    protected override void OnCreate() => _level = World.Get<InGameManager>();

    protected override void OnEnable()
    {
        _level.OnStateChanged += OnStateChanged;
        _level.Logic.OnEndedStrictPlaying += Look;
    }

    protected override void OnDisable()
    {
        _level.OnStateChanged -= OnStateChanged;
        _level.Logic.OnEndedStrictPlaying -= Look;
    }

    /// Each comes once in a level, also where more moves were bought.
    void OnStateChanged(InGameState state)
    {
        if (state != InGameState.Play) _bingo.Node.Active = false;
        if (state == InGameState.Ready) _hasToldBingo = _hasToldParade = _parade.Node.Active = false;
    }

    void Look()
    {
        if (_level.State != InGameState.Play || !_level.StartInfo.applyContents || _level.GoalManager.ElapsedMoveCount == 0
            || !_level.GoalManager.HasGoal() || _level.Logic.IsFastMode() || _wish.Active || BehaviorTreeManager.I is { IsShowing: true }
            || Global.Player is not { } player) return;
        var (canFillLine, canOpenWagon) = (!_hasToldBingo && BingoCells.IsAtLastOfLine(player), !_hasToldParade && ParadeProgress.IsPlayedFor(player));
        if (!canFillLine && !canOpenWagon) return;
        var after = LevelCalls.AfterMissionsOf(_level, player);
        if (canFillLine && BingoCells.HasFilledLine(player, after))
        {
            _hasToldBingo = true;
            _bingo.Show(player.BingoMissionData!);
        }
        if (!canOpenWagon || !ParadeProgress.HasOpenedWagon(player, after)) return;
        _hasToldParade = true;
        _parade.Pass(ParadeRules.CountOpenedWagons(player.Record), 1, _way, _seconds);
    }
}
