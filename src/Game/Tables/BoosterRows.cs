namespace Fernwick;

public sealed class BoosterData : ASingleIDData_Int_WithName
{
    [StringDataID] public string descriptionID = "";
    [StringDataID] public string tutorialPopupDescriptionID = "";

    /// What the host calls when it is time for it.
    [StringDataID] public string callID = "";

    /// Its picture.
    public string icon = "";

    /// The board lights up while the booster is armed.
    public bool highlightBoard;
}

/// What is offered to a player who has none of a booster left.
public abstract class ABoosterMoreData : AData
{
    [Dependency(DataManager.Key.NonCashShopData)] public int nonCashShopID1;
    [Dependency(DataManager.Key.NonCashShopData)] public int nonCashShopID2;
    [StringDataID] public string titleID = "";
    [StringDataID] public string descriptionID = "";
}

public sealed class BoosterMoreData : ABoosterMoreData
{
    [Dependency(DataManager.Key.BoosterData)] public int boosterID;

    public override DataID GetID() => boosterID;
}

public sealed class PrePlayBoosterMoreData : ABoosterMoreData
{
    public PrePlayBoosterType prePlayBoosterType;

    public override DataID GetID() => prePlayBoosterType;
}

public sealed class SkillData : ASingleIDData_Int
{
    public InGameSkillType inGameSkillType;

    /// Points that charge it.
    public int gauge;
    public string description = "";
}

public sealed class SkillGroupData : ASingleIDData_Int
{
    [Dependency(DataManager.Key.SkillData)] public int[] skillIDs = [];
}

/// The points that an element gives to the skill.
public sealed class ElementPropertyForSkillData : ASingleIDData_Int
{
    public int skillGaugePoint;
}

/// What is said of an element that is a goal.
public sealed class ElementGoalData : ASingleIDData_Int
{
    [StringDataID] public string descriptionID = "";
    public int[] tutorialElementIDs = [];

    /// Why some of them take more hits, where the lesson about them has shown none of those.
    [StringDataID] public string strongID = "";
}

/// An offer to play on without moves, for the nth time in a level.
public sealed class ContinueData : ASingleIDData_Int
{
    public int needCoin;
    public int moveCount;
    public int continueCountID;
    public int videoCountID;
    [ArrayGroup(1)] public PrePlayBoosterType[] rewardPrePlayBoosterTypes = [];
    [ArrayGroup(1)] public int[] rewardPrePlayBoosterCounts = [];
}

/// What a row of so many victories brings.
public sealed class WinStreakData : ASingleIDData_Int
{
    public int streak;
    [ArrayGroup(1)] public PrePlayBoosterType[] rewardPrePlayBoosterTypes = [];
    [ArrayGroup(1)] public int[] rewardPrePlayBoosterCounts = [];
    public int rewardRate;

    public bool Contains(PrePlayBoosterType type) => Array.IndexOf(rewardPrePlayBoosterTypes, type) >= 0;
}
