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
    public const int CONTINUE_COUNT_MAX = 4;
    public const int EARLY_SPAWN_MOVE_COUNT = 3;
    public const int PIECE_MIN_FOR_SPAWN_ALPHABET = 20;
    public const int BINGOMISSION_BOARD_SIZE = 4;
    public const int DIFFICULTYSEQUENCE_NEGATIVECOUNT_MAX = 2;
    public const int LEVELCATEGORYID_MAIN = 1;
    public const int LEVELCATEGORYID_GRANDCARNIVAL = 2;
    public const int LEVELCATEGORYID_ALLSTARARENA = 3;
    public const int LEVELGROUPID_RELEASE_MAIN = 1;
    public const int LEVEL_GROUPID_DEFAULT = 1;
    public const int LEVEL_GROUPID_MODIFIED = -1;
    public const int LEVEL_GROUPID_ELEMENT_TEST = -2;
    public const int LEVEL_DEFAULT = 1;

    public const int FLYINGSKILLPOINT_ID_1 = 1;
    public const int FLYINGSKILLPOINT_ID_2 = 2;
    public const int FLYINGSKILLPOINT_ID_3 = 3;
    public const int ADDMAXLIFE_3 = 3;
    public const int THEMEID_DEFAULT = 1;

    // ---- nothing, not found, no value

    public const int INVALID_INDEX = -1;
    public const int WINNER_RANK = 1;
    public const int PRIORITY_DEFAULT = 0;

    /// No cell at all.
    public static readonly Coord INVALID_COORD = Coord.min;

    // ---- numbers

    public const int PERMYRIAD = 10000;
    public const int PERMYRIAD_MEDIAN = 5000;
    public const float BUTTON_TRANSITION_TIME_DEFAULT = 0.1f;

    // ---- users

    public const string GUEST_USER_ID = "guest2";

    // ---- tags of nodes

    public const string TAG_TUTORIALPARENT = "TutorialParent";
    public const string TAG_TUTORIALSCREENPARENT = "TutorialScreenParent";
    public const string TAG_SCREEN = "Screen";
    public const string TAG_TEXTBOX = "TextBox";
    public const string TAG_FINGER = "Finger";
    public const string TAG_BOOSTERBUTTON = "BoosterButton_{0}";

    // ---- sounds

    public const string AUDIONAME_PROGRESSUP = "sfx_common_progressUp";
}
