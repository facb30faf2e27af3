namespace Fernwick;

/// <summary>A step that the rules have taken on the merge board. The board shows these steps as animations; the list also has failed steps.</summary>
public abstract class AAction(MergeActionType type)
{
    public readonly MergeActionType mergeActionType = type;
    public ProtocolErrorCode errorCode;
}

// ---- steps on the board

public abstract class Action_Element(MergeActionType type) : AAction(type);

public sealed class Action_Move() : Action_Element(MergeActionType.Move)
{
    public Coord fromCoord = Coord.none, toCoord = Coord.none;
}

public sealed class Action_Swap() : Action_Element(MergeActionType.Swap)
{
    public Coord touchCoord = Coord.none, releaseCoord = Coord.none;
}

/// <summary>`spawnerSlotIndex`: slot of the new spawner, or -1 if the player had this spawner already.</summary>
public sealed class Action_ObtainSpawner() : Action_Element(MergeActionType.ObtainSpawner)
{
    public bool isSuccess;
    public int spawnerSlotIndex, spawnerID, exp;
    public Coord touchCoord = Coord.none;
}

/// <summary>The element at `touchCoord` flies to `pairCoord`, where the result of the merge lies.</summary>
public sealed class Action_Merge() : Action_Element(MergeActionType.Merge)
{
    public Coord touchCoord = Coord.none, pairCoord = Coord.none;
}

/// <summary>`newSpawnerID`: ID of the spawner's next stage if the experience was enough for it; otherwise 0.</summary>
public sealed class Action_SpawnerGetExp() : Action_Element(MergeActionType.SpawnerGetExp)
{
    public int spawnerSlotIndex, newSpawnerID;
}

public sealed class Action_UnlockMergeCover() : Action_Element(MergeActionType.UnlockMergeCover)
{
    public List<Coord> coordList = [];
}

public sealed class Action_UnlockSideCover() : Action_Element(MergeActionType.UnlockSideCover)
{
    public List<Coord> coordList = [];
}

public sealed class Action_Generate() : Action_Element(MergeActionType.Generate)
{
    public bool isDie;
    public Coord generatedCoord = Coord.none, touchCoord = Coord.none;
}

/// <summary>A building site gets a thing. `isChange`: true if this was the last thing that the site wanted.
/// The site then becomes a building.</summary>
public sealed class Action_Consume() : Action_Element(MergeActionType.Consume)
{
    public Coord goalElementCoord = Coord.none, touchedCoord = Coord.none;
    public int consumedElementID;
    public bool isChange;
}

/// <summary>An element becomes another one. `touchCoord`: cell of the thing that has finished a building; `Coord.none` for an opened box.</summary>
public sealed class Action_Change() : Action_Element(MergeActionType.Change)
{
    public Coord touchCoord = Coord.none;
    public uint UID;
}

public sealed class Action_Reward() : Action_Element(MergeActionType.Reward)
{
    public bool isSuccess;
    public Coord touchCoord = Coord.none;
    public int rewardID;
}

public sealed class Action_GenerateOnSiteDie() : Action_Element(MergeActionType.GenerateOnSiteDie)
{
    public int siteID;
    public Coord siteCoord = Coord.none;
    public uint generatedElementUID;
}

public sealed class Action_RewardOnSiteDie() : Action_Element(MergeActionType.RewardOnSiteDie)
{
    public int siteID;
    public Coord siteCoord = Coord.none;
    public int rewardID;
}

/// <summary>The reward for the whole island, when its last building is finished.</summary>
public sealed class Action_RewardOnIslandReady() : Action_Element(MergeActionType.RewardOnIslandReady)
{
    public int rewardID;
}

/// <summary>`isReward`: true if the player now has as many pieces as the next reward of the puzzle asks for.</summary>
public sealed class Action_GetPuzzlePiece() : Action_Element(MergeActionType.GetPuzzlePiece)
{
    public Coord touchCoord = Coord.none;
    public bool isReward;
}

public sealed class Action_GeneratePuzzlePiece() : Action_Element(MergeActionType.GeneratePuzzlePiece)
{
    public Coord touchCoord = Coord.none;
    public uint generatedUID;
}

// ---- disposal of an element, and skipped waiting times

public abstract class Action_Dispose(MergeActionType type) : AAction(type);

public abstract class Action_Leave(MergeActionType type) : Action_Dispose(type)
{
    public int discardedElementID;
    public uint discardedElementUID;
    public Coord discardedCoord = Coord.none;
}

public sealed class Action_Discard() : Action_Leave(MergeActionType.Discard);

public sealed class Action_Sell() : Action_Leave(MergeActionType.Sell)
{
    public int obtainedCoin;
}

public sealed class Action_Exchange() : Action_Leave(MergeActionType.Exchange)
{
    public uint newElementUID;
}

public sealed class Action_SkipCooltime() : Action_Dispose(MergeActionType.SkipCooltime)
{
    public uint elementUID;
    public int coinCost;
}

public sealed class Action_SkipSpawnerCooltime() : Action_Dispose(MergeActionType.SkipSpawnerCooltime)
{
    public int spawnerSlotIndex = -1, coinCost;
}
