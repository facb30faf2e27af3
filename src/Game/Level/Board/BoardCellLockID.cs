namespace Fernwick;

/// <summary>Reasons why a cell is locked.</summary>
public enum BoardCellLockID
{
    None = 0, Match = 1, InvalidTouch = 2, SideMatchHit = 3,
    BEDA_PowerUp_Line = 101, BEDA_PowerUp_Area = 102, BEDA_PowerUp_Color = 103, BEDA_PowerUp_Line_Line = 104,
    BEDA_PowerUp_Area_Line = 105, BEDA_PowerUp_Area_Area = 106, BEDA_PowerUp_Color_Line = 107, BEDA_PowerUp_Color_Area = 108,
    BEDA_PowerUp_Color_Color = 109, BEDA_Projectile = 110, BEDA_Crush_Line = 111, CEDA_LongAnimation = 112,
    SwapBE = 1001, ThrowBE = 1002, ThrowCE = 1003, GenerateBE = 1004, Spread = 1005, Booster = 1006, ViewOff = 1007, Skill = 1008, DieAction = 1009,
}
