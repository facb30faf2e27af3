namespace Fernwick;

/// <summary>An element that may spawn in the running level. After each move, the entries of pieces exchange their colours,
/// so that each colour gets other weights.</summary>
public sealed class SpawnInfo
{
    public int ID;
    public int stage;
    public bool isPiece;

    // Weights. `initRate`: on the first board. `earlySpawnChance`: in the first moves. `spawnChance`: in later moves.
    public int initRate;
    public int earlySpawnChance;
    public int spawnChance;

    /// <summary>The element is due every time that this number of moves has passed; 0 if it is due only before the first move.</summary>
    public int interval;

    // Limits for the number on the board. `minMaxOnScreenType`: what counts for these limits.
    public SpawnMinMaxOnScreenType minMaxOnScreenType;
    public int minOnScreen;
    public int maxOnScreen;
    public bool limitByGoal;

    public int groupID;
    public int groupGoalID;
    public List<int>? offXList;

    // Goals of this level: first those that the element brings for sure, without those of type `AllInView`. Then all that it may bring, also those of
    // this type, whatever the name says.
    public List<int> guaranteedGoalIDListExceptAllInView = [];
    public List<int> possibleGoalIDListExceptAllInView = [];

    public bool CanSpawn(int x) => offXList is null || !offXList.Contains(x);
    public int GetSpawnChance(bool useEarlySpawnChance) => useEarlySpawnChance ? earlySpawnChance : spawnChance;

    /// <summary>The part of an entry that `Spawner.ShufflePieceSpawnInfoList` swaps between pieces. Weights and goals stay where they are.</summary>
    public readonly record struct Kind(int ID, SpawnMinMaxOnScreenType MinMaxOnScreenType, int MinOnScreen, int MaxOnScreen, List<int>? OffXList);

    public Kind Piece
    {
        get => new(ID, minMaxOnScreenType, minOnScreen, maxOnScreen, offXList);
        set => (ID, minMaxOnScreenType, minOnScreen, maxOnScreen, offXList) = value;
    }

    /// <summary>Copies the entry, but not its lists.</summary>
    public SpawnInfo SoftClone() => (SpawnInfo)MemberwiseClone();
}
