namespace Fernwick;

/// <summary>One play log: what happened, and the state of game and player then.
/// Programs that read the logs rely on these names and on their order.</summary>
public sealed partial class PlayData : ALog
{
    public string playerType = "", platform = "", log_eventName = "", log_date = "", log_timestamp = "", accountID = "", user_pseudo_id = "";

    public AutoPlay_Info? autoPlay_info;
    public Test_Info? test_info;
    public App_Info? app_info;
    public Device_Info? device_info;
    public Network_Info? network_info;
    public Scene_Info? scene_info;
    public User_Info? user_info;
    public User_Status? user_status;
    public User_Currency? user_currency;
    public User_Item? user_item;
    public User_Content? user_content;

    // ---- details of the event; only one of these fields is set

    public LevelPlay? levelPlay;
    public List<MoveProgressStatusUnit> movesProgressStatus = [];
    public ContentPlay? contentPlay;
    public InAppPurchase? inAppPurchase;

    /// <summary>Describes an automatic player.</summary>
    public sealed class AutoPlay_Info
    {
        public string autoPlaySprint = "", autoPlayMemo = "", AIVersion = "";

        /// <summary>0 the usual course of the game, 1 several levels, 2 and 3 a range of difficulties, 4 a single level.</summary>
        public int playType;
    }

    public sealed class Test_Info
    {
        public string testID = "";
    }

    public sealed class App_Info
    {
        /// <summary>The segment is the player's test group.</summary>
        public string ID = "", version = "", segment = "";
    }

    public sealed class Device_Info
    {
        public string hardwareModel = "", OSVersion = "", deviceUniqueIdentifier = "", advertisingID = "", installationID = "";
        public string language = "";
    }

    public sealed class Network_Info
    {
        public string IP = "", geo = "";
    }

    public sealed class Scene_Info
    {
        public string pageID = "", popupID = "";
    }

    public sealed class User_Info
    {
        /// <summary>`ltv_revenue`: in US dollars.</summary>
        public string accountNickname = "", firstOpen = "", ltv_revenue = "";
    }

    public sealed class User_Status
    {
        public int currentReleaseGroupID, currentReleaseLevelID, winningStreak;

        /// <summary>`currentLevelID_category_2`: the player's place in the carnival. `currentLevelID_category_3`: the arena's round.
        /// 0 if it isn't played.</summary>
        public int currentLevelID_category_2, currentLevelID_category_3;
        public int episodeID;
    }

    public sealed class User_Currency
    {
        public int balance_lives, balance_coin, balance_star, balance_livesInbox, balance_tickets, balance_ticketsInbox, balance_energy;
    }

    public sealed class User_Item
    {
        public int balance_preplayBooster1, balance_preplayBooster2, balance_preplayBooster3;
        public int balance_ingameBooster1, balance_ingameBooster2, balance_ingameBooster3, balance_ingameBooster4;
    }

    /// <summary>The player's day so far. Progress (`Permyriad`) is in parts of ten thousand.</summary>
    public sealed class User_Content
    {
        public int daily_bonus_completeCount, daily_quest_completeCount;
        public string daily_quest_status_missionType = "";
        public int daily_quest_status_mission_progressPermyriad;
        public int bingo_attend, bingo_completeCount, bingo_completeCount_mission;
        public string bingo_status_missionType = "";
        public int bingo_status_mission_progressPermyriad;
        public int league_cup_attend, league_cup_completeCount, league_cup_status;
        public int pony_race_attend, pony_race_completeCount, pony_race_status, pony_race_status_winners_streak;
    }

    public sealed class LevelPlay
    {
        public string playStartTimestamp = "", playEndTimestamp = "";

        /// <summary>In seconds.</summary>
        public int playTime;
        public int releaseGroupID, releaseLevelID, fileGroupID, fileLevelID;
        public string uniqueLevelID = "";
        public int difficulty_tryDifficultyIndex, difficulty_tryDifficultyID, difficulty_displayDifficultyType;
        public int tryCount, targetTryCount;
        public string tryResult = "", failType = "";

        /// <summary>`scoreClear`: percentage of the moves left after a win, else -1.
        /// `scoreFail`: percentage of the work left after a loss, else -1.</summary>
        public int scoreClear, scoreFail;

        /// <summary>1 if the level was played without boosters, bonus and continue; otherwise 0.</summary>
        public int cleanTry;
        public int consumeCount_continue, consumeCount_preplayBooster1, consumeCount_preplayBooster2, consumeCount_preplayBooster3;
        public int consumeCount_ingameBooster1, consumeCount_ingameBooster2, consumeCount_ingameBooster3, consumeCount_ingameBooster4;
        public int consumeCount_moves, remainCount_moves;
        public int start_blockerScore, end_blockerScore;

        /// <summary>Purchase logs since the last level.</summary>
        public int madePurchase;
        public int end_clearStreakScore, end_hardClearStreakScore, end_failStreakScore, end_clearStreakCount, end_failStreakCount;
        public int end_clearStreakID, end_hardClearStreakID, end_failStreakID, end_purchaseAbsoluteLogicID, end_accessTimeAbsolutLogicID;
        public string continueType = "";
        public int continueExtraMoves, consumeIndex_rewardedVideoBooster;
        public string difficulty_endValue = "";
        public int difficulty_targetEndMoves;
        public int categoryLevelID, categoryStageID;
        public uint levelCategoryRound;
        public int levelCategory, skillID;

        /// <summary>Number of power-ups that were made. `LB`: for lines; `AB`: for areas; `CC`: for colours.</summary>
        public int generatePowerUpCount_LB, generatePowerUpCount_AB, generatePowerUpCount_CC;
    }

    /// <summary>The level at its start and after each move. The adjusted score takes the power-ups on the board into account.</summary>
    public sealed class MoveProgressStatusUnit
    {
        public int move, blockerScore, adjustedBlockerScore, targetBlockerScore, tryDifficultyID;
    }

    public sealed class ContentPlay
    {
        public string contentType = "", missionType = "";
        public int statusRanking;
        public string progressType = "";

        /// <summary>Each content decides what these count.</summary>
        public int progress10, progress100, progress1000, progress10000;
    }

    public sealed class InAppPurchase
    {
        public string productID = "", productName = "", productPriceInUSD = "", eventType = "", purchaseFailureReason = "";
    }
}
