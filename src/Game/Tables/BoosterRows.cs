namespace Fernwick;

public sealed class BoosterData : ASingleIDData_Int_WithName
{
    [StringDataID] public string descriptionID = "";
    [StringDataID] public string tutorialPopupDescriptionID = "";

    /// <summary>Words of the host when this booster would help.</summary>
    [StringDataID] public string callID = "";

    /// <summary>Path of the booster's picture.</summary>
    public string icon = "";

    /// <summary>True if the booster is aimed at a cell: the board lights up until the player taps one.</summary>
    public bool highlightBoard;
}

/// <summary>The small and the large pack that are offered to a player who has none left of a booster.</summary>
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

    /// <summary>Skill points that the skill needs before it can be used.</summary>
    public int gauge;
    public string description = "";
}

public sealed class SkillGroupData : ASingleIDData_Int
{
    [Dependency(DataManager.Key.SkillData)] public int[] skillIDs = [];
}

/// <summary>The points that an element gives to the skill.</summary>
public sealed class ElementPropertyForSkillData : ASingleIDData_Int
{
    public int skillGaugePoint;
}

/// <summary>Texts about an element that is a goal.</summary>
public sealed class ElementGoalData : ASingleIDData_Int
{
    [StringDataID] public string descriptionID = "";
    public int[] tutorialElementIDs = [];

    /// <summary>Text that explains why some of these elements take more hits than others.
    /// Shown when the player first meets such an element.</summary>
    [StringDataID] public string strongID = "";
}

/// <summary>An offer of more moves after the last one. Each further offer in the same level has a row of its own.</summary>
public sealed class ContinueData : ASingleIDData_Int
{
    public int needCoin;
    public int moveCount;
    public int continueCountID;
    public int videoCountID;
    [ArrayGroup(1)] public PrePlayBoosterType[] rewardPrePlayBoosterTypes = [];
    [ArrayGroup(1)] public int[] rewardPrePlayBoosterCounts = [];
}

/// <summary>Power-ups that a winning streak of this length brings at the start of a level.</summary>
public sealed class WinStreakData : ASingleIDData_Int
{
    public int streak;
    [ArrayGroup(1)] public PrePlayBoosterType[] rewardPrePlayBoosterTypes = [];
    [ArrayGroup(1)] public int[] rewardPrePlayBoosterCounts = [];
    public int rewardRate;

    public bool Contains(PrePlayBoosterType type) => Array.IndexOf(rewardPrePlayBoosterTypes, type) >= 0;
}
