namespace Fernwick;

/// Offers a level, by opening the popup with its card.
public static class PrePlay
{
    /// Text of each button that leads to the card of the player's current level.
    public static string NextLevelName => Global.Player is { } player && !player.IsOverAllLevel()
        ? StringDataManager.I.GetString("common.title_level", player.Level) : StringDataManager.I.GetString("level.play");

    /// Continues the interrupted level of this category, without showing its card. Returns false if there is none.
    static bool GoesOnIn(int levelCategoryID) => LobbyState.I?.GoOnInLevel?.Invoke(levelCategoryID) is true;

    /// Offers the player's current level, or leads players who have won all levels to a content that still has levels. `replacePopup`: the card
    /// replaces the top popup, unless the level begins without its card.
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

    /// Leads to a content that still has levels. If there is none, says that more levels are coming.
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

    /// Offers the next level of the carnival. With `goesOn`, the player is on the way there, and the level begins at once.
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

    /// Offers the next round of the arena, if there is one. Players who own the round's skill play with it. With `goesOn`, the round begins at once.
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

/// The level that is offered.
public class PrePlayParam
{
    public bool formalPlay;
    public int releaseLevelGroupID;

    /// The level's number for the player.
    public int releaseLevel;
    public int tryDifficultyID;

    /// False for a level that leaves no trace in the player's record.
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
