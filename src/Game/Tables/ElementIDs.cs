namespace Fernwick;

/// IDs of the elements on a board (pieces, power-ups, blockers, covers), and what they say about an element.
public static class ElementIDs
{
    // ---- board elements

    public const int BE_ID_NONE = 0;
    public const int BE_ID_PIECE_RED = 1;
    public const int BE_ID_PIECE_GREEN = 2;
    public const int BE_ID_PIECE_ORANGE = 6;
    public const int BE_ID_PIECE_RANDOM = 10;
    public const int BE_ID_POWERUP_LINE_HOR = 101;
    public const int BE_ID_POWERUP_LINE_VER = 102;
    public const int BE_ID_POWERUP_AREA = 111;
    public const int BE_ID_POWERUP_COLOR_RED = 121;
    public const int BE_ID_POWERUP_COLOR_ORANGE = 126;
    public const int BE_ID_POWERUP_LINE_LINE = 131;
    public const int BE_ID_POWERUP_AREA_LINE = 141;
    public const int BE_ID_POWERUP_AREA_AREA = 151;
    public const int BE_ID_POWERUP_COLOR_LINE_RED = 161;
    public const int BE_ID_POWERUP_COLOR_LINE_ORANGE = 166;
    public const int BE_ID_POWERUP_COLOR_AREA_RED = 171;
    public const int BE_ID_POWERUP_COLOR_AREA_ORANGE = 176;
    public const int BE_ID_POWERUP_COLOR_COLOR = 181;
    public const int BE_ID_DUMMY = 201;
    public const int BE_ID_DUMMYPIECEFORAUTO = 202;
    public const int BE_ID_ALPHABET_NONCOLOR = 90009;
    public const int BE_ID_ALPHABET_RED = 90011;
    public const int BE_ID_ALPHABET_GREEN = 90012;
    public const int BE_ID_ALPHABET_BLUE = 90013;
    public const int BE_ID_ALPHABET_YELLOW = 90014;
    public const int BE_ID_ALPHABET_PURPLE = 90015;
    public const int BE_ID_ALPHABET_ORANGE = 90016;
    public const int BE_ID_ALPHABET_JEWEL = 90029;
    public const int BE_ID_BLOCKER_MIN = 10001;
    public const int BE_ID_BLOCKER_MAX = 99999;
    public const int CE_ID_NONE = 100000;

    // ---- what an element is

    public static bool IsBaseElementID(int elementID) => elementID < CE_ID_NONE;
    public static bool IsCoverElementID(int elementID) => elementID > CE_ID_NONE;
    public static bool IsPieceID(int beID) => beID is >= BE_ID_PIECE_RED and <= BE_ID_PIECE_ORANGE;
    public static bool IsBlockerID(int elementID) => elementID is > CE_ID_NONE or >= BE_ID_BLOCKER_MIN and <= BE_ID_BLOCKER_MAX;
    public static bool IsDynamicDifficultyID(int difficultyID, int dynamicDifficultyIDMin) => Math.Abs(difficultyID) >= dynamicDifficultyIDMin;

    public static bool IsPowerUpID_Line(int beID) => beID is BE_ID_POWERUP_LINE_HOR or BE_ID_POWERUP_LINE_VER;
    public static bool IsPowerUpID_Area(int beID) => beID == BE_ID_POWERUP_AREA;
    public static bool IsPowerUpID_Color(int beID) => beID is >= BE_ID_POWERUP_COLOR_RED and <= BE_ID_POWERUP_COLOR_ORANGE;
    public static bool IsPowerUpID_Line_Line(int beID) => beID == BE_ID_POWERUP_LINE_LINE;
    public static bool IsPowerUpID_Area_Line(int beID) => beID == BE_ID_POWERUP_AREA_LINE;
    public static bool IsPowerUpID_Area_Area(int beID) => beID == BE_ID_POWERUP_AREA_AREA;
    public static bool IsPowerUpID_Color_Line(int beID) => beID is >= BE_ID_POWERUP_COLOR_LINE_RED and <= BE_ID_POWERUP_COLOR_LINE_ORANGE;
    public static bool IsPowerUpID_Color_Area(int beID) => beID is >= BE_ID_POWERUP_COLOR_AREA_RED and <= BE_ID_POWERUP_COLOR_AREA_ORANGE;
    public static bool IsPowerUpID_Color_Color(int beID) => beID == BE_ID_POWERUP_COLOR_COLOR;

    public static bool IsPowerUpID(int beID) => beID is >= BE_ID_POWERUP_LINE_HOR and <= BE_ID_POWERUP_COLOR_COLOR && (
        IsPowerUpID_Line(beID) || IsPowerUpID_Area(beID) || IsPowerUpID_Color(beID)
        || IsPowerUpID_Line_Line(beID) || IsPowerUpID_Area_Line(beID) || IsPowerUpID_Area_Area(beID)
        || IsPowerUpID_Color_Line(beID) || IsPowerUpID_Color_Area(beID) || IsPowerUpID_Color_Color(beID));

    public static bool IsPowerUpID(int beID, PowerUpType powerUpType)
    {
        switch (powerUpType)
        {
            case PowerUpType.Line: return IsPowerUpID_Line(beID);
            case PowerUpType.Area: return IsPowerUpID_Area(beID);
            case PowerUpType.Color: return IsPowerUpID_Color(beID);
            case PowerUpType.Line_Line: return IsPowerUpID_Line_Line(beID);
            case PowerUpType.Area_Line: return IsPowerUpID_Area_Line(beID);
            case PowerUpType.Area_Area: return IsPowerUpID_Area_Area(beID);
            case PowerUpType.Color_Line: return IsPowerUpID_Color_Line(beID);
            case PowerUpType.Color_Area: return IsPowerUpID_Color_Area(beID);
            case PowerUpType.Color_Color: return IsPowerUpID_Color_Color(beID);
        }
        Log.Error("Common", $"Invalid PowerUpType : {powerUpType}");
        return false;
    }

    // ---- colours

    /// Returns the piece that has the colour of this piece or candy wheel; 0 for elements without a colour.
    public static int PieceOf(int beID) =>
        IsPieceID(beID) ? beID : IsPowerUpID_Color(beID) ? BE_ID_PIECE_RED + beID - BE_ID_POWERUP_COLOR_RED : 0;

    public static PieceColorType PieceIDToColorType(int pieceID)
    {
        if (IsPieceID(pieceID)) return (PieceColorType)(1 << pieceID - BE_ID_PIECE_RED);
        Log.Error("Common", $"Invalid piece ID : {pieceID}");
        return PieceColorType.None;
    }

    public static int PieceColorTypeToID(PieceColorType pieceColorType)
    {
        if (IndexOfColor(pieceColorType) is >= 0 and var index) return BE_ID_PIECE_RED + index;
        Log.Error("Common", $"Invalid PieceColorType : {pieceColorType}");
        return 0;
    }

    public static int GetPowerUpID_Line(LineDirType lineDirType) => lineDirType switch
    {
        LineDirType.Horizontal => BE_ID_POWERUP_LINE_HOR,
        LineDirType.Vertical => BE_ID_POWERUP_LINE_VER,
        _ => 0,
    };

    public static int GetPowerUpID_Color(PieceColorType pieceColorType) => OfColor(BE_ID_POWERUP_COLOR_RED, pieceColorType);
    public static int GetPowerUpID_Color_Line(PieceColorType pieceColorType) => OfColor(BE_ID_POWERUP_COLOR_LINE_RED, pieceColorType);
    public static int GetPowerUpID_Color_Area(PieceColorType pieceColorType) => OfColor(BE_ID_POWERUP_COLOR_AREA_RED, pieceColorType);

    /// IDs of the same kind are in the order of the colours.
    static int OfColor(int idOfRed, PieceColorType color) => IndexOfColor(color) is >= 0 and var index ? idOfRed + index : 0;

    /// Returns -1 for no colour, and for several.
    static int IndexOfColor(PieceColorType color) =>
        BitOperations.IsPow2((int)color) && color <= PieceColorType.Orange ? BitOperations.Log2((uint)color) : -1;
}
