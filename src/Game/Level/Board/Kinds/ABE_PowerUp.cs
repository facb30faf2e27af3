namespace Fernwick;

/// <summary>A power-up, which is launched by a tap, a hit or another power-up. Its die action then hits the board.</summary>
public abstract class ABE_PowerUp : ABaseElement
{
    public abstract PowerUpType PowerUpType { get; }

    /// <summary>Returns true if the power-up hits this cell when it is launched alone.
    /// Always false for colour power-ups, which hit pieces of their colour anywhere.</summary>
    public virtual bool Reaches(Coord coord) => false;

    public override bool IsPowerUp() => true;
    public override bool IsBlocker() => false;
    public override float GetRemainValue() => 1;
    public override bool IsValidTouch() => true;

    /// <summary>Launches the power-up. Only a tap combines it with the power-ups beside it.</summary>
    public override bool Touch() => Rules.LaunchPowerUp(this, true);

    protected override bool OnHit()
    {
        Rules.LaunchPowerUp(this, false);
        return true;
    }

    public override bool PowerUpHit(Actor hitter, PowerUpType powerUpType)
    {
        if (IsDead || IsDestroyed || IsImmuneTo(hitter)) return false;
        LastHitter = hitter;
        Rules.LaunchPowerUp(this, false);
        return true;
    }
}

public sealed class BE_PowerUp_Line : ABE_PowerUp
{
    public LineDirType LineDirType;

    public override PowerUpType PowerUpType => PowerUpType.Line;
    public override bool Reaches(Coord coord) => LineDirType == LineDirType.Horizontal ? coord.y == Coord.y : coord.x == Coord.x;
    protected override ASS_Element GetSnapshotInstance() => new SS_BE_PowerUp_Line();
}

public sealed class BE_PowerUp_Area : ABE_PowerUp
{
    public int Distance = 1;

    public override PowerUpType PowerUpType => PowerUpType.Area;
    public override bool Reaches(Coord coord) => Math.Abs(coord.x - Coord.x) <= Distance && Math.Abs(coord.y - Coord.y) <= Distance;
    protected override ASS_Element GetSnapshotInstance() => new SS_BE_PowerUp_Area();
}

public sealed class BE_PowerUp_Color : ABE_PowerUp
{
    public PieceColorType PieceColorType;

    public override PowerUpType PowerUpType => PowerUpType.Color;
    public override PieceColorType GetPieceColorType() => PieceColorType;
    protected override ASS_Element GetSnapshotInstance() => new SS_BE_PowerUp_Color();

    /// <summary>While a combination of two colour power-ups clears the whole board, other colour power-ups only burst.</summary>
    public override bool IsValidDieAction() => base.IsValidDieAction() && !Board.ContainsLock(InGameLogicLockType.DoubleCCHit);

    protected override void OnElementDestroy()
    {
        if (!Rules.IsFastMode() && Board.ContainsLock(InGameLogicLockType.DoubleCCHit))
            Manager.ShowEffect($"Effect/ElementDie/PowerUp_Color/Burst_{PieceColorType}", Node.WorldPosition);
    }
}

/// <summary>A combination: the power-up that neighbouring power-ups become when one of them is tapped.</summary>
public abstract class ABE_PowerUpCombi : ABE_PowerUp
{
    protected override ASS_Element GetSnapshotInstance() => new SS_BE_PowerUpCombi();

    public override bool Touch()
    {
        Rules.LaunchPowerUp(this, false);
        return true;
    }
}

public sealed class BE_PowerUp_Line_Line : ABE_PowerUpCombi
{
    public override PowerUpType PowerUpType => PowerUpType.Line_Line;
}

public sealed class BE_PowerUp_Area_Line : ABE_PowerUpCombi
{
    public override PowerUpType PowerUpType => PowerUpType.Area_Line;
}

public sealed class BE_PowerUp_Area_Area : ABE_PowerUpCombi
{
    public override PowerUpType PowerUpType => PowerUpType.Area_Area;
}

public sealed class BE_PowerUp_Color_Line : ABE_PowerUpCombi
{
    PieceColorType _pieceColorType = PieceColorType.None;

    public override PowerUpType PowerUpType => PowerUpType.Color_Line;
    public override PieceColorType GetPieceColorType() => _pieceColorType;
}

public sealed class BE_PowerUp_Color_Area : ABE_PowerUpCombi
{
    PieceColorType _pieceColorType = PieceColorType.None;

    public override PowerUpType PowerUpType => PowerUpType.Color_Area;
    public override PieceColorType GetPieceColorType() => _pieceColorType;
}

public sealed class BE_PowerUp_Color_Color : ABE_PowerUpCombi
{
    public override PowerUpType PowerUpType => PowerUpType.Color_Color;
}

public sealed class SS_BE_PowerUp_Line : ASS_Element;
public sealed class SS_BE_PowerUp_Area : ASS_Element;
public sealed class SS_BE_PowerUp_Color : ASS_Element;
public sealed class SS_BE_PowerUpCombi : ASS_Element;
