namespace Fernwick;

/// <summary>IDs of the elements on a board (pieces, power-ups, blockers, covers), and functions that tell the kind and colour of an ID.</summary>
public static class ElementIDs
{
    // ---- board elements

    public const int NoElement = 0;
    public const int PieceRed = 1;
    public const int PieceGreen = 2;
    public const int PieceOrange = 6;
    public const int PieceRandom = 10;
    public const int PowerUpLineHor = 101;
    public const int PowerUpLineVer = 102;
    public const int PowerUpArea = 111;
    public const int PowerUpColorRed = 121;
    public const int PowerUpColorOrange = 126;
    public const int PowerUpLineLine = 131;
    public const int PowerUpAreaLine = 141;
    public const int PowerUpAreaArea = 151;
    public const int PowerUpColorLineRed = 161;
    public const int PowerUpColorLineOrange = 166;
    public const int PowerUpColorAreaRed = 171;
    public const int PowerUpColorAreaOrange = 176;
    public const int PowerUpColorColor = 181;
    public const int Dummy = 201;
    public const int DummyPieceForAuto = 202;
    public const int AlphabetNoColor = 90009;
    public const int AlphabetRed = 90011;
    public const int AlphabetGreen = 90012;
    public const int AlphabetBlue = 90013;
    public const int AlphabetYellow = 90014;
    public const int AlphabetPurple = 90015;
    public const int AlphabetOrange = 90016;
    public const int AlphabetJewel = 90029;
    public const int BlockerMin = 10001;
    public const int BlockerMax = 99999;
    public const int NoCover = 100000;

    // ---- kinds of elements

    public static bool IsBaseElementID(int elementID) => elementID < NoCover;
    public static bool IsCoverElementID(int elementID) => elementID > NoCover;
    public static bool IsPieceID(int beID) => beID is >= PieceRed and <= PieceOrange;
    public static bool IsBlockerID(int elementID) => elementID is > NoCover or >= BlockerMin and <= BlockerMax;
    public static bool IsDynamicDifficultyID(int difficultyID, int dynamicDifficultyIDMin) => Math.Abs(difficultyID) >= dynamicDifficultyIDMin;

    public static bool IsPowerUpID_Line(int beID) => beID is PowerUpLineHor or PowerUpLineVer;
    public static bool IsPowerUpID_Area(int beID) => beID == PowerUpArea;
    public static bool IsPowerUpID_Color(int beID) => beID is >= PowerUpColorRed and <= PowerUpColorOrange;
    public static bool IsPowerUpID_Line_Line(int beID) => beID == PowerUpLineLine;
    public static bool IsPowerUpID_Area_Line(int beID) => beID == PowerUpAreaLine;
    public static bool IsPowerUpID_Area_Area(int beID) => beID == PowerUpAreaArea;
    public static bool IsPowerUpID_Color_Line(int beID) => beID is >= PowerUpColorLineRed and <= PowerUpColorLineOrange;
    public static bool IsPowerUpID_Color_Area(int beID) => beID is >= PowerUpColorAreaRed and <= PowerUpColorAreaOrange;
    public static bool IsPowerUpID_Color_Color(int beID) => beID == PowerUpColorColor;

    public static bool IsPowerUpID(int beID) => beID is >= PowerUpLineHor and <= PowerUpColorColor && (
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

    /// <summary>Returns the piece that has the colour of this piece or candy wheel; 0 for elements without a colour.</summary>
    public static int PieceOf(int beID) =>
        IsPieceID(beID) ? beID : IsPowerUpID_Color(beID) ? PieceRed + beID - PowerUpColorRed : 0;

    public static PieceColorType PieceIDToColorType(int pieceID)
    {
        if (IsPieceID(pieceID)) return (PieceColorType)(1 << pieceID - PieceRed);
        Log.Error("Common", $"Invalid piece ID : {pieceID}");
        return PieceColorType.None;
    }

    public static int PieceColorTypeToID(PieceColorType pieceColorType)
    {
        if (IndexOfColor(pieceColorType) is >= 0 and var index) return PieceRed + index;
        Log.Error("Common", $"Invalid PieceColorType : {pieceColorType}");
        return 0;
    }

    public static int GetPowerUpID_Line(LineDirType lineDirType) => lineDirType switch
    {
        LineDirType.Horizontal => PowerUpLineHor,
        LineDirType.Vertical => PowerUpLineVer,
        _ => 0,
    };

    public static int GetPowerUpID_Color(PieceColorType pieceColorType) => OfColor(PowerUpColorRed, pieceColorType);
    public static int GetPowerUpID_Color_Line(PieceColorType pieceColorType) => OfColor(PowerUpColorLineRed, pieceColorType);
    public static int GetPowerUpID_Color_Area(PieceColorType pieceColorType) => OfColor(PowerUpColorAreaRed, pieceColorType);

    /// <summary>IDs of the same kind are in the order of the colours.</summary>
    static int OfColor(int idOfRed, PieceColorType color) => IndexOfColor(color) is >= 0 and var index ? idOfRed + index : 0;

    /// <summary>Returns -1 for no colour, and for several.</summary>
    static int IndexOfColor(PieceColorType color) =>
        BitOperations.IsPow2((int)color) && color <= PieceColorType.Orange ? BitOperations.Log2((uint)color) : -1;
}
