using System.Collections;
using System.Collections.Concurrent;
using System.Reflection;
using System.Runtime.CompilerServices;
using System.Text;
using Fernwick;

namespace Game.Tests.InGame;

/// Looks at a level whenever its board rests, and complains of everything that must not be.
sealed class Referee(InGameManager manager)
{
    readonly AInGameLogic logic = manager.Logic;
    readonly Board board = manager.Board;
    readonly Dictionary<int, int> goalsLeft = [];
    uint lastMove;
    int framesOfMove;
    InGameSnapshot? before;
    string textBefore = "";

    /// Somebody only tries moves, and takes them back.
    public bool IsTrying { get; set; }

    /// After each frame. Answers whether the board rests after a new move.
    public bool Look()
    {
        var isBusy = logic.IsStrictPlayingOrWaiting() || manager.SkillManager.IsPlaying();
        Demand(++framesOfMove < 5000, $"{(isBusy ? "The board does not come to rest" : "The board rests, and the level neither goes on nor ends")}: {manager.State}.");
        if (manager.State != InGameState.Play || isBusy || logic.MoveUID == lastMove) return false;
        (lastMove, framesOfMove) = (logic.MoveUID, 0);
        CheckElements();
        CheckLocks();
        if (IsTrying) return true;
        CheckGoals();
        CheckSnapshot();
        return true;
    }

    static void Demand(bool holds, string complaint)
    {
        if (!holds) throw new InvalidOperationException(complaint);
    }

    void CheckElements()
    {
        foreach (var cell in board.Cells)
        {
            Check(cell.BaseElement, cell.Coord);
            Check(cell.CoverElement, cell.Coord);
        }
        foreach (var element in board.Elements)
            foreach (var offset in element.GetCoordOffsetList())
                Demand(board.GetCell(element.Coord + offset) is { } cell && (cell.BaseElement == element || cell.CoverElement == element), $"{element} is not in its cell.");

        void Check(AElement? element, Coord coord)
        {
            if (element is null) return;
            Demand(element is { IsDead: false, IsDestroyed: false }, $"A dead element is in cell {coord}: {element}");
            Demand(board.GetElement(element.UID) == element, $"The board does not know {element} in cell {coord}.");
            Demand(element.GetCoordOffsetList().Contains(coord - element.Coord), $"Cell {coord} has an element of another cell: {element}");
            Demand(!element.IsPlayingOrLocked() && !element.LockedForFalling, $"The board rests, but not {element}");
            Demand(element is not BE_Dummy, $"A place was left behind: {element}");
        }
    }

    void CheckLocks()
    {
        foreach (var cell in board.Cells) Demand(!cell.Locked && !cell.LockedForSpawn, $"Cell {cell.Coord} is still locked.");
        foreach (var type in Enum.GetValues<InGameLogicLockType>()) Demand(!logic.ContainsLock(type), $"The logic is still locked: {type}");
        Demand(manager.ProjectileManager.GetProjectileCount() == 0 && manager.DieActionElementManager.GetElementCount() == 0, "Something still flies or dies.");
        Demand(board.GetReservedElementIDCount() == 0, "An element was promised and never came.");
        Demand(IsTrying || logic.MoveUID == 1 || logic.IsEnabledSpawn(), "Nothing can fall in any more.");
        Demand(TopDimmer.I?.IsEnabled() is not true, "The dimmer is still up.");
    }

    /// What must all go may grow; everything else only comes nearer.
    void CheckGoals()
    {
        foreach (var goal in manager.GoalManager.GoalInfos)
        {
            if (goal.goalType == GoalType.AllInView) continue;
            Demand(!goalsLeft.TryGetValue(goal.ID, out var left) || goal.remainingCount <= left, $"Goal {goal.ID} went up from {left} to {goal.remainingCount}.");
            goalsLeft[goal.ID] = goal.remainingCount;
        }
    }

    /// Back by a move, and forward again.
    void CheckSnapshot()
    {
        var now = logic.GetSnapshot();
        var text = TextOf(now);
        if (before is not null)
        {
            logic.SetInfo(before);
            Compare(textBefore);
            logic.SetInfo(now);
            Compare(text);
            CheckElements();
        }
        (before, textBefore) = (now, text);

        void Compare(string expected)
        {
            var restored = TextOf(logic.GetSnapshot());
            if (restored == expected) return;
            var difference = Enumerable.Range(0, Math.Min(restored.Length, expected.Length)).FirstOrDefault(i => restored[i] != expected[i]);
            var start = Math.Max(0, difference - 150);
            Demand(false, $"A snapshot was not restored as it was:\n{expected[start..Math.Min(expected.Length, difference + 80)]}\n{restored[start..Math.Min(restored.Length, difference + 80)]}");
        }
    }

    /// Restored elements have new numbers.
    static string TextOf(InGameSnapshot snapshot)
    {
        var text = new StringBuilder();
        Write(text, snapshot);
        return text.ToString();
    }

    static void Write(StringBuilder text, object? value)
    {
        if (value is string or null || value.GetType() is { IsPrimitive: true } or { IsEnum: true } || value is ITuple or Coord) text.Append(value);
        else if (value is IEnumerable items)
        {
            text.Append('[');
            foreach (var item in items) Write(text, item);
            text.Append(']');
        }
        else
        {
            foreach (var field in fieldsOf.GetOrAdd(value.GetType(), static type => type.GetFields()))
            {
                if (field.Name is nameof(ASS_Element.UID) or nameof(SS_Board.nextElementUID)) continue;
                text.Append(' ').Append(field.Name).Append(':');
                Write(text, field.GetValue(value));
            }
        }
    }

    static readonly ConcurrentDictionary<Type, FieldInfo[]> fieldsOf = new();
}
