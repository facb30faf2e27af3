using System.Text.Json.Serialization;

namespace Fernwick;

/// <summary>The state of an element in a snapshot. Each kind adds its own fields.</summary>
[JsonDerivedType(typeof(SS_BE_Alphabet), "Alphabet")]
[JsonDerivedType(typeof(SS_BE_Alphabets), "Alphabets")]
[JsonDerivedType(typeof(SS_BE_Common), "Base")]
[JsonDerivedType(typeof(SS_BE_Dummy), "Dummy")]
[JsonDerivedType(typeof(SS_BE_EasterEgg), "EasterEgg")]
[JsonDerivedType(typeof(SS_BE_Piece), "Piece")]
[JsonDerivedType(typeof(SS_BE_PowerUp_Area), "Area")]
[JsonDerivedType(typeof(SS_BE_PowerUp_Color), "Color")]
[JsonDerivedType(typeof(SS_BE_PowerUp_Line), "Line")]
[JsonDerivedType(typeof(SS_BE_PowerUpCombi), "Combination")]
[JsonDerivedType(typeof(SS_BE_SubStages), "SubStages")]
[JsonDerivedType(typeof(SS_BE_TestTube), "TestTube")]
[JsonDerivedType(typeof(SS_CE_Common), "Cover")]
public abstract class ASS_Element
{
    public uint UID;
    public int ID;
    public int stage;
    public Coord coord;
    public uint lastHitMoveUID;
    public uint lastFallUID;
    public int moveCountWhenInit;
    public ReservedSpawnData? reservedSpawnData;
}
