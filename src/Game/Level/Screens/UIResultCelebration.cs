namespace Fernwick;

/// <summary>The fireworks, the bingo card and the parade after a win. None of them covers a face.</summary>
public sealed class UIResultCelebration : Component
{
    /// <summary>Fireworks: `FewestFireworks` at each win, from other places than the last time,
    /// and one more for every `MovesForFirework` remaining moves.</summary>
    readonly List<Node> _fireworks = [];
    const int FewestFireworks = 3, MovesForFirework = 3;

    /// <summary>The firework for a win with the last move.</summary>
    Node _golden = null!;

    /// <summary>Shown after the very last level.</summary>
    Node _feast = null!;

    /// <summary>`_bingo`: shown if the level has filled a line of the bingo board.
    /// `_parade`: shown if the level has opened a wagon of the parade.</summary>
    UIBingoShout _bingo = null!;
    UIParadeTrain _parade = null!;
    const float WayOfParade = 4000, SecondsOfParade = 8;

    float _secondsOfFireworks = 0.66f;

    PlayerView? _before, _after;
    bool _hasTold;

    /// <summary>`before`, `after`: null if the level doesn't count for missions and events.</summary>
    public void SetInfo(PlayerView? before, PlayerView? after, bool isLastLevel)
    {
        (_before, _after, _hasTold, _feast.Active) = (before, after, false, isLastLevel);
        foreach (var firework in _fireworks) firework.Active = false;
        _golden.Active = _bingo.Node.Active = _parade.Node.Active = false;
    }

    /// <summary>Shows the fireworks one after another, and then the rest.</summary>
    public IEnumerator<Wait> Process()
    {
        var fireworks = ChooseFireworks(World.Get<InGameManager>());
        foreach (var firework in fireworks)
        {
            firework.Active = true;
            World.Sounds.Play("sfx_levelClear_firework");
            yield return Wait.Seconds(_secondsOfFireworks / fireworks.Count);
        }
        Tell();
    }

    public void ShowAll()
    {
        foreach (var firework in ChooseFireworks(World.Get<InGameManager>())) firework.Active = true;
        Tell();
    }

    /// <summary>Shows bingo and parade only once, even if a touch has shown everything at once.</summary>
    void Tell()
    {
        if (_hasTold || _before is null || _after is null) return;
        _hasTold = true;
        if (BingoCells.HasFilledLine(_before, _after)) _bingo.Show();
        if (ParadeProgress.HasOpenedWagon(_before, _after))
            _parade.Pass(ParadeRules.CountOpenedWagons(_before.Record) + 1, 0, WayOfParade, SecondsOfParade);
    }

    List<Node> ChooseFireworks(InGameManager level)
    {
        var moves = level.GoalManager.MoveCount;
        var chosen = new List<Node>();
        if (moves == 0) chosen.Add(_golden);
        var count = Math.Min(_fireworks.Count, FewestFireworks + moves / MovesForFirework);
        for (var i = 0; i < count; i++) chosen.Add(_fireworks[(level.StartInfo.ShownLevel * FewestFireworks + i) % _fireworks.Count]);
        return chosen;
    }
}
