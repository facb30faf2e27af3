namespace Fernwick;

/// <summary>Checks after each move what a win would bring now. Updates the count for the wish of the day, and announces a full line of the bingo
/// board or an open wagon of the parade.</summary>
public sealed class UIMissionCalls : Component
{
    UIWishOnlooker _onlooker = null!;
    UIBingoCall _bingo = null!;

    /// <summary>The bubble with the wish of the day. Announcements use the same place, and wait until it is closed.</summary>
    Node _wish = null!;
    UIParadeTrain _parade = null!;
    float _way = 2400, _seconds = 8;

    InGameManager _level = null!;
    bool _hasToldBingo, _hasToldParade;

    protected override void OnCreate() => _level = World.Get<InGameManager>();

    protected override void OnEnable()
    {
        _hasToldBingo = _hasToldParade = false;
        _level.OnStateChanged += OnStateChanged;
        _level.Logic.OnEndedStrictPlaying += Look;
    }

    protected override void OnDisable()
    {
        _level.OnStateChanged -= OnStateChanged;
        _level.Logic.OnEndedStrictPlaying -= Look;
    }

    /// <summary>Makes sure that each announcement comes only once in a level, even if the player buys moves.</summary>
    void OnStateChanged(InGameState state)
    {
        if (state != InGameState.Play) _bingo.Node.Active = false;
        if (state < InGameState.Play) _onlooker.Leave();
        if (state == InGameState.Ready) _parade.Node.Active = false;
        if (state != InGameState.Play) return;
        if (_level.GoalManager.ElapsedMoveCount == 0) _hasToldBingo = _hasToldParade = false;
        Look();
    }

    void Look()
    {
        if (_level.State != InGameState.Play || !_level.StartInfo.applyContents || _level.Logic.IsFastMode()
            || Global.Player is not { } player) return;
        var (hasWish, canCall) = (UIWishOnlooker.IsIn(_level.StartInfo, player), CanCall());
        var canFillLine = canCall && !_hasToldBingo && BingoCells.IsAtLastOfLine(player);
        var canOpenWagon = canCall && !_hasToldParade && ParadeProgress.IsPlayedFor(player);
        if (!hasWish && !canFillLine && !canOpenWagon) return;
        var level = UIInGameLostInfo.LostBy(_level, player);
        if (hasWish) _onlooker.Count(level);
        if (canFillLine && BingoCells.HasFilledLine(player, level.AfterWin))
        {
            _hasToldBingo = true;
            _bingo.Show(player.BingoMissionData!);
        }
        if (!canOpenWagon || !ParadeProgress.HasOpenedWagon(player, level.AfterWin)) return;
        _hasToldParade = true;
        _parade.Pass(ParadeRules.CountOpenedWagons(player.Record), 1, _way, _seconds);
    }

    /// <summary>Returns false before the first move, after the last goal, and while the host speaks or the wish is shown.</summary>
    bool CanCall() => _level.GoalManager.ElapsedMoveCount > 0 && _level.GoalManager.HasGoal() && !_wish.Active
        && BehaviorTreeManager.I is not { IsShowing: true };
}
