namespace Fernwick;

/// Something that may spawn in the running level. After each move the colours of the pieces change places between their entries.
public sealed class SpawnInfo
{
    public int ID;
    public int stage;
    public bool isPiece;

    // Weights: on the first board, in the first moves, and later.
    public int initRate;
    public int earlySpawnChance;
    public int spawnChance;

    /// Due in every n-th move.
    public int interval;

    // What may be on the board at once, and what counts.
    public SpawnMinMaxOnScreenType minMaxOnScreenType;
    public int minOnScreen;
    public int maxOnScreen;
    public bool limitByGoal;

    public int groupID;
    public int groupGoalID;
    public List<int>? offXList;

    // The goals of this level that it brings for sure, and those that it may bring.
    public List<int> guaranteedGoalIDListExceptAllInView = [];
    public List<int> possibleGoalIDListExceptAllInView = [];

    public bool CanSpawn(int x) => offXList is null || !offXList.Contains(x);
    public int GetSpawnChance(bool useEarlySpawnChance) => useEarlySpawnChance ? earlySpawnChance : spawnChance;

    /// What changes places with other pieces. Weights and goals stay where they are.
    public readonly record struct Kind(int ID, SpawnMinMaxOnScreenType MinMaxOnScreenType, int MinOnScreen, int MaxOnScreen, List<int>? OffXList);

    public Kind Piece
    {
        get => new(ID, minMaxOnScreenType, minOnScreen, maxOnScreen, offXList);
        set => (ID, minMaxOnScreenType, minOnScreen, maxOnScreen, offXList) = value;
    }

    /// Shares the lists.
    public SpawnInfo SoftClone() => (SpawnInfo)MemberwiseClone();
}
