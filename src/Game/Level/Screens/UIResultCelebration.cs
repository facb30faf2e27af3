namespace Fernwick;

/// What bursts, drops in and rolls by when a level is won. None of it lies over a face.
public sealed class UIResultCelebration : Component
{
    /// Three burst at each win, from other places than at the last one, and one more for every three moves that were left.
    readonly List<Node> _fireworks = [];
    const int FewestFireworks = 3, MovesForFirework = 3;

    /// Bursts with them when the last move has won.
    Node _golden = null!;

    /// For who has won the very last level.
    Node _feast = null!;

    /// The level has filled a line of the bingo board, or opened a wagon.
    UIBingoShout _bingo = null!;
    UIParadeTrain _parade = null!;
    const float WayOfParade = 2400, SecondsOfParade = 8;

    float _secondsOfFireworks = 0.66f;

    PlayerView? _before, _after;
    bool _hasTold;

    /// Without players for a level that counts for nothing.
    public void SetInfo(PlayerView? before, PlayerView? after, bool isLastLevel)
    {
        (_before, _after, _hasTold, _feast.Active) = (before, after, false, isLastLevel);
        foreach (var firework in _fireworks) firework.Active = false;
        _golden.Active = _bingo.Node.Active = _parade.Node.Active = false;
    }

    /// One after the other.
    public IEnumerator<Wait> Process()
    {
        var fireworks = ChooseFireworks(World.Get<InGameManager>());
        foreach (var firework in fireworks)
        {
            firework.Active = true;
            World.Sounds.Play("sfx_common_get");
            yield return Wait.Seconds(_secondsOfFireworks / fireworks.Count);
        }
        Tell();
    }

    public void ShowAll()
    {
        foreach (var firework in ChooseFireworks(World.Get<InGameManager>())) firework.Active = true;
        Tell();
    }

    /// Once, also for who is in a hurry.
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
