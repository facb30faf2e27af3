using System.Collections;
using System.Collections.Concurrent;
using System.Diagnostics.CodeAnalysis;
using System.Reflection;
using System.Text;
using Fernwick;

namespace Game.Tests;

/// <summary>Checks a level whenever its board rests, and throws if a rule is broken.</summary>
sealed class Referee(InGameManager manager)
{
    readonly InGameLogic _logic = manager.Logic;
    readonly Board _board = manager.Board;
    readonly Dictionary<int, int> _goalsLeft = [];
    uint _currentMove, _lastMove;
    int _framesOfMove;
    InGameSnapshot? _before;
    string _textBefore = "";

    /// <summary>True while a player only tries moves, and takes them back.</summary>
    public bool IsTrying { get; set; }

    /// <summary>Called after each frame. Returns true if the board rests after a new move.</summary>
    public bool Look()
    {
        var isBusy = _logic.IsStrictPlayingOrWaiting() || manager.SkillManager.IsPlaying();
        if (++_framesOfMove == 5000)
            Complain($"{(isBusy ? "The board does not come to rest" : "The board rests, and the level neither goes on nor ends")}: {manager.State}.");
        if (_logic.MoveUID != _currentMove) (_currentMove, _framesOfMove) = (_logic.MoveUID, 0);
        if (manager.State != InGameState.Play || isBusy || _currentMove == _lastMove) return false;
        _lastMove = _currentMove;
        CheckElements();
        CheckLocks();
        if (IsTrying) return true;
        CheckGoals();
        // A snapshot needs a board that waits for its player.
        if (!_logic.ImpatientInput) CheckSnapshot();
        return true;
    }

    [DoesNotReturn] static void Complain(string complaint) => throw new InvalidOperationException(complaint);

    void CheckElements()
    {
        foreach (var cell in _board.Cells)
        {
            Check(cell.BaseElement, cell.Coord);
            Check(cell.CoverElement, cell.Coord);
        }
        foreach (var element in _board.Elements)
            foreach (var offset in element.GetCoordOffsetList())
                if (_board.GetCell(element.Coord + offset) is not { } cell || cell.BaseElement != element && cell.CoverElement != element)
                    Complain($"{element} is not in its cell.");

        void Check(AElement? element, Coord coord)
        {
            if (element is null) return;
            if (element is not { IsDead: false, IsDestroyed: false }) Complain($"A dead element is in cell {coord}: {element}");
            if (_board.GetElement(element.UID) != element) Complain($"The board does not know {element} in cell {coord}.");
            if (!element.GetCoordOffsetList().Contains(coord - element.Coord)) Complain($"Cell {coord} has an element of another cell: {element}");
            if (element.IsPlayingOrLocked() || element.LockedForFalling) Complain($"The board rests, but not {element}");
            if (element is BE_Dummy) Complain($"A place was left behind: {element}");
        }
    }

    void CheckLocks()
    {
        foreach (var cell in _board.Cells) if (cell.Locked || cell.LockedForSpawn) Complain($"Cell {cell.Coord} is still locked.");
        foreach (var type in Enum.GetValues<InGameLogicLockType>())
            if (_logic.Board.ContainsLock(type)) Complain($"The logic is still locked: {type}");
        if (manager.DieActionElementManager.GetElementCount() > 0) Complain("Something still dies.");
        if (!_logic.ImpatientInput && manager.ProjectileManager.GetProjectileCount() > 0) Complain("Something still flies.");
        if (_board.GetReservedElementIDCount() > 0) Complain("An element was promised and never came.");
        if (!IsTrying && _logic.MoveUID > 1 && !_logic.Board.IsEnabledSpawn()) Complain("Nothing can fall in any more.");
        if (TopDimmer.I?.IsEnabled() is true) Complain("The dimmer is still up.");
    }

    /// <summary>Goals that count all elements of a kind may grow. Other goals only shrink.</summary>
    void CheckGoals()
    {
        foreach (var goal in manager.GoalManager.GoalInfos)
        {
            if (goal.goalType == GoalType.AllInView) continue;
            if (_goalsLeft.TryGetValue(goal.ID, out var left) && goal.remainingCount > left)
                Complain($"Goal {goal.ID} went up from {left} to {goal.remainingCount}.");
            _goalsLeft[goal.ID] = goal.remainingCount;
        }
    }

    /// <summary>Takes a move back and makes it again: the boards must be the same.</summary>
    void CheckSnapshot()
    {
        var now = _logic.GetSnapshot();
        var text = TextOf(now);
        if (_before is not null)
        {
            _logic.SetInfo(_before);
            Compare(_textBefore);
            _logic.SetInfo(now);
            Compare(text);
            CheckElements();
        }
        (_before, _textBefore) = (now, text);

        void Compare(string expected)
        {
            var restored = TextOf(_logic.GetSnapshot());
            if (restored == expected) return;
            var difference = Enumerable.Range(0, Math.Min(restored.Length, expected.Length)).FirstOrDefault(i => restored[i] != expected[i]);
            var start = Math.Max(0, difference - 150);
            Complain($"A snapshot was not restored as it was:\n{Part(expected)}\n{Part(restored)}");

            string Part(string text) => text[start..Math.Min(text.Length, difference + 80)];
        }
    }

    /// <summary>Returns a snapshot as text, without the numbers of elements and groups, which change when it is restored.</summary>
    static string TextOf(InGameSnapshot snapshot)
    {
        var text = new StringBuilder();
        Write(text, snapshot);
        return text.ToString();
    }

    static void Write(StringBuilder text, object? value)
    {
        if (value is int number) text.Append(number);
        else if (value is null or string or ValueType) text.Append(value);
        else if (value is IEnumerable items)
        {
            text.Append('[');
            foreach (var item in items) Write(text, item);
            text.Append(']');
        }
        else
        {
            foreach (var field in _fieldsOf.GetOrAdd(value.GetType(), static type => type.GetFields()))
            {
                if (field.Name is nameof(ASS_Element.UID) or nameof(SS_Board.nextElementUID) or nameof(SS_BE_Piece.connectedCount)) continue;
                text.Append(' ').Append(field.Name).Append(':');
                Write(text, field.GetValue(value));
            }
        }
    }

    static readonly ConcurrentDictionary<Type, FieldInfo[]> _fieldsOf = new();
}
