namespace Fernwick;

/// <summary>Hits cells: with boosters, with power-ups, and with groups of pieces that die beside them.</summary>
public sealed partial class Board
{
    readonly List<uint> _struck = [];

    bool IsSafe(AElement element) => element.Origin.SafeMoveUID == Rules.MoveUID;

    // ---- boosters

    /// <summary>Returns true if a booster would hit something in this cell.</summary>
    public bool IsValidBoosterHit(Coord coord)
    {
        if (GetCellInView(coord) is not { } cell) return false;
        if (cell.CoverElement is { } cover)
        {
            if (cover.IsValidBoosterHit()) return true;
            if (!cover.IsValidBEBoosterHit()) return false;
        }
        return cell.BaseElement?.IsValidBoosterHit() is true;
    }

    /// <summary>Hits a single cell, with a booster or a missile.</summary>
    public bool BoosterHit(Coord coord)
    {
        _struck.Clear();
        return IsValidBoosterHit(coord) && BoosterHit(coord, _struck);
    }

    /// <summary>`dontHitUIDList`: elements that this booster has already hit.
    /// A large element is hit only once, unless its kind allows several hits.</summary>
    public bool BoosterHit(Coord coord, List<uint> dontHitUIDList)
    {
        if (GetCellInView(coord) is not { } cell) return false;
        if (cell.CoverElement is { } cover)
        {
            if (Hit(cover)) return true;
            if (!cover.IsValidBEBoosterHit()) return false;
        }
        return Hit(cell.BaseElement);

        bool Hit(AElement? element)
        {
            if (element is null || IsSafe(element) || dontHitUIDList.Contains(element.UID) || !element.IsValidBoosterHit()) return false;
            var (uid, isMulti) = (element.UID, element.IsValidMultiPowerUpHit());
            if (!element.BoosterHit()) return false;
            if (!isMulti) dontHitUIDList.Add(uid);
            return true;
        }
    }

    // ---- power-ups

    /// <summary>Hits the cover, or else the base element. `dontHitUIDList`: elements that this power-up has already hit.
    /// Some kinds allow several hits.</summary>
    public bool PowerUpHit(Coord coord, Actor hitter, PowerUpType powerUpType, List<uint> dontHitUIDList, bool checkBE, bool checkCE)
    {
        if (GetCellInView(coord) is not { } cell) return false;
        if (checkCE && Hit(cell.CoverElement)) return true;
        return checkBE && cell.CoverElement?.IsValidBEHitByPowerUp(powerUpType) is not false && Hit(cell.BaseElement);

        bool Hit(AElement? element)
        {
            if (element is null || IsSafe(element) || !element.IsValidPowerUpHit(powerUpType) || dontHitUIDList.Contains(element.UID)) return false;
            var (uid, isMulti) = (element.UID, element.IsValidMultiPowerUpHit());
            if (!element.PowerUpHit(hitter, powerUpType)) return false;
            if (!isMulti) dontHitUIDList.Add(uid);
            return true;
        }
    }

    // ---- groups

    /// <summary>Hits the neighbours of a cell as if a group had died there. Used by colour power-ups, which clear single pieces.</summary>
    public void TriggerMatchHit(Coord coord, Actor hitter, PieceColorType pieceColorType, List<uint> dontHitUIDList)
    {
        MatchHit(coord.Left());
        MatchHit(coord.Right());
        MatchHit(coord.Down());
        MatchHit(coord.Up());

        void MatchHit(Coord at)
        {
            if (GetCell(at) is not { } cell) return;
            if (cell.CoverElement?.IsValidBEMatchHit() is not false) Hit(cell.BaseElement);
            Hit(cell.CoverElement);
        }

        void Hit(AElement? target)
        {
            if (target is null || target.IsPlayingOrLocked() || dontHitUIDList.Contains(target.UID) || !target.IsValidSideMatchHit(pieceColorType))
                return;
            var (uid, isMulti) = (target.UID, target.IsValidMultiMatchHit());
            if (target.SideMatchHit(hitter, pieceColorType)
                && !(isMulti && target.UID == uid && target.IsValidMultiMatchHit())) dontHitUIDList.Add(uid);
        }
    }

    public bool IsValidSideMatchHit(Coord coord, PieceColorType pieceColorType) =>
        GetCellInView(coord) is { } cell && (cell.CoverElement?.IsValidSideMatchHit(pieceColorType) is true
        || cell.CoverElement?.IsValidBEMatchHit() is not false && cell.BaseElement?.IsValidSideMatchHit(pieceColorType) is true);
}
