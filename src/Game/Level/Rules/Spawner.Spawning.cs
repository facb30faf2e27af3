namespace Fernwick;

/// <summary>Fills the hidden rows above the board, from where elements fall into it.</summary>
public sealed partial class Spawner
{
    public const int PieceMinForSpawnAlphabet = 20;

    static readonly int[] _alphabetIDs =
    [
        ElementIDs.AlphabetNoColor, ElementIDs.AlphabetRed, ElementIDs.AlphabetGreen, ElementIDs.AlphabetBlue,
        ElementIDs.AlphabetYellow, ElementIDs.AlphabetPurple, ElementIDs.AlphabetOrange, ElementIDs.AlphabetJewel,
    ];

    /// <summary>Most elements of a group that can spawn in one move.
    /// Without this limit, sinkers in a short column would spawn without end, because they leave at once.</summary>
    const int MostOfAGroupInAMove = 50;

    /// <summary>The hidden cells that get an element in this frame, each with the lowest hidden cell of its column.</summary>
    readonly List<(Coord coord, Coord start)> _spawnCells = [];
    readonly List<SpawnInfo> _spawnCandidates = [], _consecutiveSpawnCandidates = [];

    /// <summary>Called first in each frame of play. Returns true if any element appeared.</summary>
    public bool SpawnBaseElements()
    {
        if (!Board.IsEnabledSpawn() || CollectSpawnCells() == 0) return false;
        if (_fixSpawnID != 0 && _fixSpawnStage != 0)
        {
            foreach (var (coord, _) in _spawnCells) SpawnBaseElement(_fixSpawnID, coord, _fixSpawnStage, true);
            return true;
        }
        SpawnReserved();
        World.Random.Shuffle(_spawnCells);
        var useEarlySpawnChance = IsUseEarlySpawnChance();
        foreach (var group in _groupSpawnInfoList) SpawnGroup(group, useEarlySpawnChance);
        if (RemainAlphabetSpawnCount > 0 && _spawnCells.Count > 0 && Board.GetPieceCount() >= PieceMinForSpawnAlphabet)
        {
            SetAlphabet(_spawnCells.PopAt(0).coord);
            RemainAlphabetSpawnCount--;
        }
        // Choose the elements one after another, because each choice depends on the pieces before it.
        foreach (var (coord, _) in _spawnCells)
        {
            var info = CheckConsecutivePieceSpawnProbability(GetRandomSpawnBaseElementID(coord), coord);
            SpawnBaseElement(info.ID, coord, info.stage, true);
        }
        return true;
    }

    // ---- cells for new elements

    /// <summary>Collects the hidden cells that need new elements: in each column as many as are missing above the first obstacle.
    /// Returns their number.</summary>
    int CollectSpawnCells()
    {
        _spawnCells.Clear();
        foreach (var start in Board.SpawnStartCells)
        {
            var receiver = start.Receiver;
            if (receiver is null || IsShutForSpawn(receiver)) continue;
            var top = FindTopSpawnCell(start);
            var waiting = top is null ? 0 : CalcSpawnedCountOnBoard(start.Coord.x);
            var steps = 0;
            // Links in broken level data may form a circle.
            while (top is not null && receiver is not null && steps++ < 100)
            {
                if (top.Locked || top.LockedForSpawn || top.BaseElement is not null)
                {
                    top = top.Sender;
                    continue;
                }
                if (IsShutForSpawn(receiver)) break;
                if (waiting > 0) waiting--;
                else
                {
                    _spawnCells.Add((top.Coord, start.Coord));
                    top = top.Sender;
                }
                receiver = receiver.Receiver;
            }
            if (steps > 50) Log.Error("Level", $"Too many iterate for spawn. index : {steps}");
        }
        return _spawnCells.Count;

        static bool IsShutForSpawn(BoardCell cell) =>
            cell.Locked || cell.LockedForSpawn || cell.BaseElement is not null || cell.CoverElement?.IsValidHold() is true;
    }

    /// <summary>Returns the hidden cell above all elements of the column.</summary>
    BoardCell? FindTopSpawnCell(BoardCell start)
    {
        for (var y = Board.MaxCoord.y; y >= Board.MinCoordInView.y; y--)
        {
            if (Board.GetCell(new(start.Coord.x, y)) is not { } cell) continue;
            if (cell.BaseElement is { } element)
            {
                var coord = element.IsFalling ? Board.GetCoord(element.Node.WorldPosition) : element.Coord;
                return coord.y < start.Coord.y ? start : Board.GetCell(coord.Up());
            }
            if (cell.CoverElement?.IsValidHold() is true) return start;
        }
        return start;
    }

    int CalcSpawnedCountOnBoard(int x)
    {
        var count = 0;
        for (var y = Board.SpawnStartY; y <= Board.MaxCoord.y; y++) if (Board.GetBaseElement(new(x, y)) is not null) count++;
        return count;
    }

    // ---- elements that must appear

    /// <summary>Spawns the elements that must fall first, as the level data say.</summary>
    void SpawnReserved()
    {
        var left = 0;
        for (var i = 0; i < _spawnCells.Count; i++)
        {
            var cell = _spawnCells[i];
            if (Board.PopReservedSpawnInfo(cell.start) is not { } reserved)
            {
                _spawnCells[left++] = cell;
                continue;
            }
            var id = reserved.beID == ElementIDs.PieceRandom ? GetRandomInitPieceID() : reserved.beID;
            if (SpawnBaseElement(id, cell.coord, reserved.beStage, true) is not { } element) continue;
            element.SetReservedSpawnData(reserved);
            element.SetParamList(reserved.beParamList);
        }
        _spawnCells.RemoveRange(left, _spawnCells.Count - left);
    }

    /// <summary>Spawns elements of a group if the board has fewer than the group's minimum.</summary>
    void SpawnGroup(GroupSpawnInfo group, bool useEarlySpawnChance)
    {
        var leader = group.leaderSpawnInfo;
        if (leader.minOnScreen < 1 || !IsDue(leader)) return;
        var present = CountOnScreen(group);
        if (present >= leader.minOnScreen) return;
        if (group.lastMoveUID != Logic.MoveUID) (group.lastMoveUID, group.broughtInMove) = (Logic.MoveUID, 0);
        var wanted = World.Random.Range(leader.minOnScreen, leader.maxOnScreen) - present;
        if (leader.limitByGoal)
            wanted = Math.Min(wanted, CountGoalsLeft(group) - Board.GetGuaranteedElementCountForGoal(group.guaranteedGoalIDList));

        for (var i = _spawnCells.Count - 1; i >= 0 && wanted > 0 && group.broughtInMove < MostOfAGroupInAMove; i--)
        {
            var coord = _spawnCells[i].coord;
            if (!group.CanSpawn(coord.x)) continue;
            group.broughtInMove++;
            var info = GetRandomSpawnInfo(group, useEarlySpawnChance, coord);
            SpawnBaseElement(info.ID, coord, info.stage, true);
            _spawnCells.RemoveAt(i);
            wanted--;
        }
    }

    bool IsDue(SpawnInfo info)
    {
        var elapsed = Goals.ElapsedMoveCount;
        return info.interval == 0 ? elapsed == 0 : elapsed % info.interval == 0;
    }

    int CountOnScreen(GroupSpawnInfo group) => group.leaderSpawnInfo.minMaxOnScreenType switch
    {
        SpawnMinMaxOnScreenType.RootOnly => Board.GetElementCount(group.elementIDList),
        SpawnMinMaxOnScreenType.OffspringOnly => Board.GetOffspringCountForGoal(group.guaranteedGoalIDListOrigin),
        SpawnMinMaxOnScreenType.GuaranteedGoal => Board.GetGuaranteedElementCountForGoal(group.guaranteedGoalIDList),
        _ => 0,
    };

    int CountGoalsLeft(GroupSpawnInfo group)
    {
        var count = 0;
        foreach (var goalID in group.guaranteedGoalIDList) count += Math.Max(0, Goals.GetRemainGoal(goalID));
        return count;
    }

    /// <summary>Spawns a letter for the player's collection.</summary>
    void SetAlphabet(Coord coord)
    {
        var element = SpawnBaseElement(_alphabetIDs[World.Random.Range(0, _alphabetIDs.Length)], coord, 1, true);
        element?.SetParamList([new EP_Alphabet { alphabetID = GetRandomAlphabetID() }.ToJsonWithTypeHintName()]);
    }

    // ---- random elements

    public bool IsUseEarlySpawnChance() => Goals.ElapsedMoveCount < Logic.Difficulty.EarlySpawnMoveCount;

    SpawnInfo GetRandomSpawnBaseElementID(Coord coord)
    {
        _spawnCandidates.Clear();
        foreach (var info in _spawnInfoList) if (info.CanSpawn(coord.x) && CanSpawn(info)) _spawnCandidates.Add(info);
        return PickByChance(_spawnCandidates, _spawnInfoList, IsUseEarlySpawnChance());
    }

    SpawnInfo GetRandomSpawnInfo(GroupSpawnInfo group, bool useEarlySpawnChance, Coord coord)
    {
        _spawnCandidates.Clear();
        foreach (var info in group.spawnInfoList) if (info.CanSpawn(coord.x)) _spawnCandidates.Add(info);
        return PickByChance(_spawnCandidates, group.spawnInfoList, useEarlySpawnChance);
    }

    SpawnInfo PickByChance(List<SpawnInfo> candidates, List<SpawnInfo> all, bool useEarlySpawnChance)
    {
        var total = 0;
        foreach (var info in candidates) total += info.GetSpawnChance(useEarlySpawnChance);
        // If all weights are 0, choose any element. Elements that only keep a minimum on the board have no weight.
        if (total == 0 && candidates.Count > 0) return candidates.GetRandom();
        var random = World.Random.Range(0, total);
        foreach (var info in candidates)
        {
            var chance = info.GetSpawnChance(useEarlySpawnChance);
            if (random < chance) return info;
            random -= chance;
        }
        Log.Error("Level", $"Invalid random chance. TotalChance : {total}, RandomValue : {random}");
        return all.GetRandom();
    }

    /// <summary>Returns true if the limits of the element's group let the element spawn in this move.</summary>
    bool CanSpawn(SpawnInfo info)
    {
        var group = GetGroupSpawnInfo(info.ID, info.groupID)!;
        var present = 0;
        if (info.limitByGoal || info.maxOnScreen > 0)
        {
            if (group.remainCount < 1) return false;
            present = CountOnScreen(group);
            if (info.limitByGoal && Board.GetGuaranteedElementCountForGoal(info.guaranteedGoalIDListExceptAllInView) >= CountGoalsLeft(group))
                return false;
        }
        // If the first entry of a group may spawn, so may the others.
        if (_spawnCandidates.Contains(group.leaderSpawnInfo)) return true;
        return IsDue(info) && (info.maxOnScreen < 1 || present < info.maxOnScreen);
    }

    // ---- pieces on pieces of their own colour

    /// <summary>Changes the colour of a new piece, so that it lands on its own colour more or less often than by chance.</summary>
    SpawnInfo CheckConsecutivePieceSpawnProbability(SpawnInfo info, Coord coord)
    {
        const int Neutral = Numbers.PermyriadMedian;
        var (onPieces, onBoard) = (Logic.Difficulty.ConsecutivePieceSpawnProbability, Logic.Difficulty.ConsecutivePieceSpawnProbabilityToBoard);
        if (onPieces == Neutral && onBoard == Neutral || !info.isPiece) return info;
        if (!FindLanding(coord, out var landing, out var below)) return info;
        var color = below.BaseElement!.GetPieceColorType();
        if (color == PieceColorType.None) return info;

        var isOnBoard = below.Coord.y < Board.SpawnStartY;
        var probability = isOnBoard ? onBoard : onPieces;
        if (probability == Neutral || World.Random.Range(0, Neutral) < GetChanceToKeepColor(probability, coord, color)) return info;
        if (ElementResManager.GetElementResource(info.ID) is not { } element) return info;

        if (probability < Neutral) return element.GetPieceColorType() == color ? PickOtherColor(info, color, coord.x) : info;
        if (isOnBoard) color = FindLargestColor(below, landing, coord.x);
        return element.GetPieceColorType() == color ? info : FindPiece(color) ?? info;
    }

    /// <summary>Finds the cell where a piece from this hidden cell will lie, and the cell below with an element in it.
    /// Returns false if there is none.</summary>
    bool FindLanding(Coord coord, out BoardCell landing, out BoardCell below)
    {
        landing = Board.GetCell(coord, printError: true)!;
        below = landing?.Receiver!;
        while (below is { BaseElement: null }) (landing, below) = (below, below.Receiver!);
        return below is not null;
    }

    /// <summary>Returns the chance that the drawn colour stays, in parts of `Numbers.PermyriadMedian`. If the piece lands on at least two of its
    /// colour, the chance also depends on their number.</summary>
    int GetChanceToKeepColor(int probability, Coord coord, PieceColorType color)
    {
        var indifference = Math.Min(probability, Numbers.Permyriad - probability);
        var weights = ConstDataManager.I.Data.consecutivePieceSpawnProbabilityWeights;
        var pile = GetBelowConsecutivePieceCount(coord, color) - 2;
        if (pile < 0 || weights.Length == 0) return indifference;
        return Numbers.PermyriadMedian - weights[Math.Min(pile, weights.Length - 1)] * (Numbers.PermyriadMedian - indifference) / Numbers.Permyriad;
    }

    int GetBelowConsecutivePieceCount(Coord coordFrom, PieceColorType pieceColorType)
    {
        var count = 0;
        var cell = Board.GetCell(coordFrom)?.Receiver;
        for (var i = 0; i < 100 && cell is not null; i++, cell = cell.Receiver)
        {
            if (cell.BaseElement is not { } element) continue;
            if (!element.IsPiece() || element.GetPieceColorType() != pieceColorType) break;
            count++;
        }
        return count;
    }

    /// <summary>Returns the colour of the largest group that the piece could join where it lands.</summary>
    PieceColorType FindLargestColor(BoardCell below, BoardCell landing, int x)
    {
        var (color, largest) = (below.BaseElement!.GetPieceColorType(), 0);
        Compare(below);
        Compare(Board.GetCell(landing.Coord.Left()));
        Compare(Board.GetCell(landing.Coord.Right()));
        return color;

        void Compare(BoardCell? cell)
        {
            if (cell?.BaseElement is not BE_Piece piece || GetSpawnInfo(piece.ID)?.CanSpawn(x) is false) return;
            var isLarger = piece.ConnectedCount > largest;
            if (isLarger || piece.ConnectedCount == largest && World.Random.Range(0, 2) == 0) color = piece.GetPieceColorType();
            if (isLarger) largest = piece.ConnectedCount;
        }
    }

    SpawnInfo? FindPiece(PieceColorType color)
    {
        foreach (var info in _spawnInfoList)
            if (info.isPiece && ElementResManager.GetElementResource(info.ID)?.GetPieceColorType() == color) return info;
        return null;
    }

    SpawnInfo PickOtherColor(SpawnInfo info, PieceColorType color, int x)
    {
        _consecutiveSpawnCandidates.Clear();
        foreach (var other in _spawnInfoList)
            if (other.isPiece && other.CanSpawn(x) && ElementResManager.GetElementResource(other.ID)?.GetPieceColorType() != color)
                _consecutiveSpawnCandidates.Add(other);
        return _consecutiveSpawnCandidates.Count == 0 ? info : _consecutiveSpawnCandidates.GetRandom();
    }

    /// <summary>Returns a random letter from A to Y. There is never a Z.</summary>
    public static AlphabetID GetRandomAlphabetID() => (AlphabetID)World.Current.Random.Range((int)AlphabetID.A, (int)AlphabetID.Z);
}
