namespace Fernwick;

/// <summary>Offers a level, by opening the popup with its card.</summary>
public static class PrePlay
{
    /// <summary>Text of each button that leads to the card of the player's current level.</summary>
    public static string NextLevelName => Global.Player is { } player && !player.IsOverAllLevel()
        ? StringDataManager.I.GetString("common.title_level", player.Level) : StringDataManager.I.GetString("level.play");

    /// <summary>Continues the interrupted level of this category, without showing its card. Returns false if there is none.</summary>
    static bool GoesOnIn(int levelCategoryID) => LobbyState.I?.GoOnInLevel?.Invoke(levelCategoryID) is true;

    /// <summary>Offers the player's current level, or leads players who have won all levels to a content that still has levels. `replacePopup`: the
    /// card replaces the top popup, unless the level begins without its card.</summary>
    public static void ShowPrePlay(bool replacePopup = false, bool comesByItself = false)
    {
        if (Global.Player is not { } player || GoesOnIn(LevelCategory.Main)) return;
        if (player.IsOverAllLevel())
        {
            LeadOn(player);
            return;
        }
        if (replacePopup && LobbyState.I?.GoOnFromWindow?.Invoke() is true) return;
        var param = new PrePlayParam
        {
            formalPlay = true, saveResult = true, releaseLevelGroupID = player.LevelGroupID, releaseLevel = player.Level,
            impatientInput = Global.Notes?.impatientInput ?? true,
        };
        if (replacePopup) PopupManager.I.Replace(PopupID.PrePlay, param);
        else PopupManager.I.Push(PopupID.PrePlay, param, comesByItself: comesByItself);
    }

    /// <summary>Leads to a content that still has levels. If there is none, says that more levels are coming.</summary>
    static void LeadOn(PlayerView player)
    {
        if (AUILobbyIcon.FindWithLevels(player) is not { } icon)
        {
            PopupManager.I.Push(PopupID.ComingSoon, new UIComingSoon.Param(null));
            return;
        }
        PopupManager.I.ClearPopups();
        icon.LeadToLevel();
    }

    /// <summary>Offers the next level of the carnival. With `goesOn`, the player is on the way there, and the level begins at once.</summary>
    public static void ShowGrandCarnivalPrePlay(bool goesOn = false)
    {
        if (GoesOnIn(LevelCategory.GrandCarnival) || goesOn && LobbyState.I?.BeginWagonLevel?.Invoke() is true) return;
        if (Global.Player is not { GrandCarnivalPlayData: { } run } || run.GetCurrLevelData() is not { } level) return;
        PopupManager.I.Push(PopupID.GrandCarnivalPrePlay, new GrandCarnivalPrePlayParam
        {
            formalPlay = true, saveResult = true, releaseLevelGroupID = LevelGroup.ReleaseMain, releaseLevel = level.releaseLevel,
            skillID = level.skillID,
            levelCategoryID = LevelCategory.GrandCarnival, levelCategoryStage = run.currStage, levelCategoryLevel = run.currLevel,
            levelCategoryUID = run.UID,
            rewardID = level.rewardID, rewardBoxLevel = level.rewardBoxLevel, impatientInput = Global.Notes?.impatientInput ?? true,
        });
    }

    /// <summary>Offers the next round of the arena, if there is one. Players who own the round's skill play with it.
    /// With `goesOn`, the round begins at once.</summary>
    public static void ShowAllStarArenaPrePlay(bool goesOn = false)
    {
        if (Global.Player is not { AllStarArenaPlayData: { } run } player || run.IsFinished() || run.GetCurrLevelData() is not { } level
            || GoesOnIn(LevelCategory.AllStarArena) || goesOn && LobbyState.I?.BeginRound?.Invoke() is true) return;
        PopupManager.I.Push(PopupID.AllStarArenaPrePlay, new PrePlayParam
        {
            formalPlay = true, saveResult = true, releaseLevelGroupID = LevelGroup.ReleaseMain, releaseLevel = level.releaseLevel,
            skillID = player.HasSkill(level.skillID) ? level.skillID : 0,
            levelCategoryID = LevelCategory.AllStarArena, impatientInput = Global.Notes?.impatientInput ?? true,
        });
    }
}

/// <summary>The level that is offered.</summary>
public class PrePlayParam
{
    public bool formalPlay;
    public int releaseLevelGroupID;

    /// <summary>The level's number for the player.</summary>
    public int releaseLevel;
    public int tryDifficultyID;

    /// <summary>False for a level that leaves no trace in the player's record.</summary>
    public bool saveResult;
    public bool spawnAlphabet;
    public bool impatientInput;
    public int skillID;
    public int levelCategoryID = LevelCategory.Main;
}

public sealed class GrandCarnivalPrePlayParam : PrePlayParam
{
    public int levelCategoryStage, levelCategoryLevel;
    public uint levelCategoryUID;
    public RewardBoxLevel rewardBoxLevel;
    public int rewardID;
}
