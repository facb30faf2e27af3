namespace Fernwick;

/// Offers a level. Its popup knows the rest.
public static class PrePlay
{
    /// What stands on each button that leads to the card of the player's current level.
    public static string NextLevelName => Global.Player is { } player && !player.IsOverAllLevel()
        ? StringDataManager.I.GetString("common.title_level", player.Level) : StringDataManager.I.GetString("level.play");

    /// A level that was left before the last visit ended needs no card: the player is in the middle of it.
    static bool GoesOnIn(int levelCategoryID) => LobbyState.I?.GoOnInLevel?.Invoke(levelCategoryID) is true;

    /// Offers the player's current level. Whoever has won all of them is led to where there still are some. From a window, its button has been
    /// touched as that of the fair.
    public static void ShowPrePlay(bool replacePopup = false, bool comesByItself = false, bool goesOn = false)
    {
        if (Global.Player is not { } player || GoesOnIn(LevelCategory.MAIN)) return;
        if (player.IsOverAllLevel())
        {
            LeadOn(player);
            return;
        }
        if (replacePopup && LobbyState.I?.GoOnFromWindow?.Invoke() is true) return;
        var param = new PrePlayParam
        {
            formalPlay = true, saveResult = true, releaseLevelGroupID = player.LevelGroupID, releaseLevel = player.Level,
            impatientInput = Global.Notes?.impatientInput ?? true, goesOn = goesOn || replacePopup,
        };
        if (replacePopup) PopupManager.I.Replace(PopupID.PrePlay, param);
        else PopupManager.I.Push(PopupID.PrePlay, param, comesByItself: comesByItself);
    }

    /// Where there are none anywhere, it says that more are coming.
    static void LeadOn(PlayerView player)
    {
        if (AUILobbyIcon.FindWithLevels(player) is not { } sign)
        {
            PopupManager.I.Push(PopupID.ComingSoon, new UIComingSoon.Param(null));
            return;
        }
        PopupManager.I.ClearPopups();
        sign.LeadToLevel();
    }

    /// Offers the level of the carnival that is next. For who is on the way there it begins.
    public static void ShowGrandCarnivalPrePlay(bool goesOn = false)
    {
        if (GoesOnIn(LevelCategory.GRANDCARNIVAL) || goesOn && LobbyState.I?.BeginWagonLevel?.Invoke() is true) return;
        if (Global.Player is not { GrandCarnivalPlayData: { } run } || run.GetCurrLevelData() is not { } level) return;
        PopupManager.I.Push(PopupID.GrandCarnivalPrePlay, new GrandCarnivalPrePlayParam
        {
            formalPlay = true, saveResult = true, releaseLevelGroupID = LevelGroup.RELEASE_MAIN, releaseLevel = level.releaseLevel,
            skillID = level.skillID,
            levelCategoryID = LevelCategory.GRANDCARNIVAL, levelCategoryStage = run.currStage, levelCategoryLevel = run.currLevel,
            levelCategoryUID = run.UID,
            rewardID = level.rewardID, rewardBoxLevel = level.rewardBoxLevel, impatientInput = Global.Notes?.impatientInput ?? true,
        });
    }

    /// Offers the next round of the arena, if there is one. It is played with its skill by those who have won that. For who is on the way there it
    /// begins.
    public static void ShowAllStarArenaPrePlay(bool goesOn = false)
    {
        if (Global.Player is not { AllStarArenaPlayData: { } run } player || run.IsFinished() || run.GetCurrLevelData() is not { } level
            || GoesOnIn(LevelCategory.ALLSTARARENA) || goesOn && LobbyState.I?.BeginRound?.Invoke() is true) return;
        PopupManager.I.Push(PopupID.AllStarArenaPrePlay, new PrePlayParam
        {
            formalPlay = true, saveResult = true, releaseLevelGroupID = LevelGroup.RELEASE_MAIN, releaseLevel = level.releaseLevel,
            skillID = player.HasSkill(level.skillID) ? level.skillID : 0,
            levelCategoryID = LevelCategory.ALLSTARARENA, impatientInput = Global.Notes?.impatientInput ?? true,
        });
    }
}

/// The level that is offered.
public class PrePlayParam
{
    public bool formalPlay;
    public int releaseLevelGroupID;

    /// The level as the player counts.
    public int releaseLevel;
    public int tryDifficultyID;

    /// Otherwise the level is played without any trace.
    public bool saveResult;
    public bool spawnAlphabet;
    public bool impatientInput;
    public int skillID;
    public int levelCategoryID = LevelCategory.MAIN;

    /// The player has touched the level's button: where there is nothing to choose, the level begins by itself.
    public bool goesOn;
}

public sealed class GrandCarnivalPrePlayParam : PrePlayParam
{
    public int levelCategoryStage, levelCategoryLevel;
    public uint levelCategoryUID;
    public RewardBoxLevel rewardBoxLevel;
    public int rewardID;
}
