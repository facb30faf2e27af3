namespace Fernwick;

/// <summary>Lets elements yawn one after another while the board is at rest.</summary>
public sealed class InGameYawnElementManager : Component
{
    readonly RangeFloat _yawnTermRange = new(2, 4);

    /// <summary>Elements that can yawn, the next one first. New elements get a random place, and after a yawn an element goes to the end.</summary>
    readonly List<uint> _elementUIDList = [];
    float _elapsed, _term = 3;

    // Don't use `World.Random`: an animation must not change the random numbers of the rules.
    public void AddElement(uint elementUID) => _elementUIDList.Insert(Random.Shared.Next(_elementUIDList.Count + 1), elementUID);
    public void RemoveElement(uint elementUID) => _elementUIDList.Remove(elementUID);

    protected override void OnUpdate()
    {
        var manager = World.Get<InGameManager>();
        if (manager.State != InGameState.Play || manager.Board.Rules.IsStrictPlayingOrWaiting())
        {
            _elapsed = 0;
            return;
        }
        _elapsed += World.Clock.Delta;
        if (_elapsed < _term) return;
        var range = Yawn(manager.Board);
        _elapsed = 0;
        _term = float.Lerp(range.start > 0 ? range.start : _yawnTermRange.start, range.end > 0 ? range.end : _yawnTermRange.end,
            Random.Shared.NextSingle());
    }

    RangeFloat Yawn(Board board)
    {
        for (var i = _elementUIDList.Count - 1; i >= 0; i--)
            if (board.GetElement(_elementUIDList[i]) is not { IsDead: false } element || element.GetStage() < 1 || element.IsReadyToDie())
                _elementUIDList.RemoveAt(i);
        foreach (var uid in _elementUIDList)
        {
            var element = board.GetElement(uid)!;
            if (element.View is not { } view || !view.HasYawnAnim(element.GetStage())) continue;
            _elementUIDList.Remove(uid);
            _elementUIDList.Add(uid);
            view.PlayRandomYawnAnim(element.GetStage());
            return view.YawnTermRange;
        }
        return _yawnTermRange;
    }
}
