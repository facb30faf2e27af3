namespace Fernwick;

/// What every part of the game shares: numbers, names and small functions without state.
public static partial class Common
{
    // ---- board and levels

    public const int BOARD_WIDTH_MAX = 9;
    public const int BOARD_HEIGHT_MAX = 11;
    public const int BOARD_SPAWN_START_Y = 11;
    public const int BOARD_CELL_SORTINGORDER_WIDTHUNIT = 40;
    public const int BOARD_CELL_SORTINGORDER_HEIGHTUNIT = 400;
    public const int COORD_KEY_UNIT = 100;
    public const float ELEMENT_SIZE = 1;
    public const int CONTINUE_COUNT_MAX = 4;
    public const int EARLY_SPAWN_MOVE_COUNT = 3;
    public const int PIECE_MIN_FOR_SPAWN_ALPHABET = 20;
    public const int GOALINFOUNIT_MAX = 4;
    public const int BINGOMISSION_BOARD_SIZE = 4;
    public const int TRYDIFFICULTYID_DEFAULT = 100000;
    public const int DIFFICULTYSEQUENCE_NEGATIVECOUNT_MAX = 2;
    public const int RANDOMLEVELSEQUENCE_MAXINTERVAL = 3;
    public const int LEVELCATEGORYID_MAIN = 1;
    public const int LEVELCATEGORYID_GRANDCARNIVAL = 2;
    public const int LEVELCATEGORYID_ALLSTARARENA = 3;
    public const int LEVELGROUPID_RELEASE_MAIN = 1;
    public const int LEVEL_GROUPID_DEFAULT = 1;
    public const int LEVEL_GROUPID_MODIFIED = -1;
    public const int LEVEL_GROUPID_ELEMENT_TEST = -2;
    public const int LEVEL_DEFAULT = 1;

    /// The numbers of level files that are reserved for tests and for reference.
    public static readonly RangeInt FILE_GROUP_RANGE_TEST = new(1001, 100000);
    public static readonly RangeInt FILE_GROUP_RANGE_REFERENCE = new(9000001, 10000000);

    public const int FLYINGSKILLPOINT_ID_1 = 1;
    public const int FLYINGSKILLPOINT_ID_2 = 2;
    public const int FLYINGSKILLPOINT_ID_3 = 3;
    public const int DOUBLECARDREWARD_MULTI = 2;
    public const int ADDMAXLIFE_3 = 3;
    public const int THEMEID_DEFAULT = 1;

    // ---- nothing, not found, no value

    public const int INVALID_ID = 0;
    public const int INVALID_UID = 0;
    public const int INVALID_INDEX = -1;
    public const int INVALID_COORDINATE = -1;
    public const int INVALID_INT_DISTANCE = -1;
    public const int INVALID_COUNT = -1;
    public const int INVALID_LEVEL = 0;
    public const int INVALID_RANK = 0;
    public const int INVALID_PRICE = 0;
    public const int INVALID_LAYER = -1;
    public const int INVALID_STAGE = 0;
    public const int INVALID_VERSION = 0;
    public const int INVALID_SCORE = -1;
    public const int INVALID_EXP = -1;
    public const long INVALID_TIMETICKS = -1;
    public const int INVALID_SEQUENCE = 0;
    public const int INVALID_CYCLE_ID = 0;
    public const int INVALID_SIZE = -1;
    public const int INVALID_ORDER = 0;
    public const int INVALID_EPISODE = 0;
    public const float INVALID_TIME = -1;
    public const int WINNER_RANK = 1;
    public const int EMPTY_WIN_STREAK = 1;
    public const long MIN_VALUE_TICKS = 0;
    public const int PRIORITY_DEFAULT = 0;
    public const int INFINITE_FETCH = 0;
    public const int ZERO_TIME = 0;

    /// No cell at all.
    public static readonly Coord INVALID_COORD = Coord.min;

    // ---- numbers

    public const int PERCENT = 100;
    public const int PERMYRIAD = 10000;
    public const int PERMYRIAD_MEDIAN = 5000;
    public const int NANO_PER_SECONDS = 100000000;
    public const float PSTToUTCOffsetHour = 8;
    public const float TOOLONGRESOLUTION = 2.5f;
    public const float TOOFATRESOLUTION = 4f / 3;
    public const float BUTTON_TRANSITION_TIME_DEFAULT = 0.1f;

    // ---- users and versions

    public const string UNKNOWN = "unknown";
    public const string OLD_GUEST_USER_ID = "guest";
    public const string GUEST_USER_ID = "guest2";
    public const string AUTOPLAY_USER_ID = "autoplayer";
    public const string VERSION_MULTIPLAY_COLLECTION = "1.5.0";

    // ---- icon presets, words of the play log

    public const string REWARDICONDATANAME_DEFAULT = "Big";
    public const string REWARDPREFABICONDATANAME_DEFAULT = "Default";
    public const string CONTINUEREWARDICONDATANAME_DEFAULT = "Default";
    public const string CONTINUEMOVECOUNTICONDATANAME_DEFAULT = "Default";
    public const string CONTINUE_LOG_KEYWORD_COIN = "Coin";
    public const string CONTINUE_LOG_KEYWORD_VIDEO = "RewardedVideo";

    // ---- launch arguments

    public const string COMMANDLINEARGNAME_AUTOPLAYMODE = "autoplaymode";
    public const string COMMANDLINEARGNAME_AUTOCONFIGPATH = "autoconfigpath";
    public const string COMMANDLINEARGNAME_AUTOCONFIGIDNUMBERING = "autoconfigidnumbering";
    public const string COMMANDLINEARGNAME_PLAYDATASHEETID = "playdatasheetid";
    public const string COMMANDLINEARGNAME_PLAYCOUNT = "playcount";
    public const string COMMANDLINEARGNAME_LEVELGROUP = "levelgroup";
    public const string COMMANDLINEARGNAME_LEVEL = "level";
    public const string COMMANDLINEARGNAME_DIFFICULTY = "difficulty";
    public const string COMMANDLINEARGNAME_SPAWNALPHABET = "spawnalphabet";
    public const string COMMANDLINEARGNAME_MACHINENUMBER = "machineNumber";
    public const string COMMANDLINEARGNAME_AUTOPLAYSPRINT = "autoPlaySprint";
    public const string COMMANDLINEARGNAME_IOS_APPEND = "append";
    public const string COMMANDLINEARGNAME_CONTINUEAUTO = "continueauto";
    public const string COMMANDLINEARGNAME_STARTLEVEL = "startlevel";
    public const string COMMANDLINEARGNAME_COLLECTLOGPATH = "collectlogpath";
    public const string COMMANDLINEARGNAME_BRANCH = "targetbranch";

    // ---- tags of nodes

    public const string TAG_UNTAGGED = "Untagged";
    public const string TAG_TUTORIALPARENT = "TutorialParent";
    public const string TAG_TUTORIALSCREENPARENT = "TutorialScreenParent";
    public const string TAG_SCREEN = "Screen";
    public const string TAG_TEXTBOX = "TextBox";
    public const string TAG_BUTTONTEXTBOX = "ButtonTextBox";
    public const string TAG_FINGER = "Finger";
    public const string TAG_ARROW = "Arrow";
    public const string TAG_SINKHOLE = "Sinkhole";
    public const string TAG_BINGOTUTORIALCELL = "BingoTutorialCell";
    public const string TAG_BOOSTERBUTTON = "BoosterButton_{0}";
    public const string TAG_NEWLOBBY = "NewLobby";
    public const string TAG_ALBUMUNITCELL = "AlbumUnitCell";
    public const string TAG_GOALINFOUNIT = "GoalInfoUnit_{0}";

    // ---- sounds

    public const string AUDIONAME_PROGRESSUP = "sfx_common_progressUp";
    public const string AUDIONAME_INGAMEBGM = "bgm_gameplay";
    public const string AUDIONAME_INGAMEBGM_GRANDCARNIVAL = "bgm_gameplay_grandCarnival";
    public const string AUDIONAME_INGAMEBGM_ALLSTARARENA = "bgm_gameplay_allStarArena";
}
