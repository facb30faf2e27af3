namespace Fernwick;

/// <summary>Passes the calls of the board on to the parts of the rules.</summary>
public sealed partial class InGameLogic : IBoardRules
{
    int IBoardRules.MoveCount => Goals.MoveCount;
    bool IBoardRules.Match(Coord coord, PieceColorType pieceColorType) => Matches.Match(coord, pieceColorType);
    bool IBoardRules.LaunchPowerUp(ABE_PowerUp powerUp, bool checkCombination) => PowerUps.LaunchPowerUp(powerUp, checkCombination);

    bool IBoardRules.IsGoal(int elementID, int groupGoalID) => Goals.GetGoalInfo(elementID, groupGoalID) is not null;
    void IBoardRules.ObtainGoal(ObtainedGoal goal) => Goals.ObtainGoal(goal);
    bool IBoardRules.ObtainGoal_ExceptUI(ObtainedGoal goal) => Goals.ObtainGoal_ExceptUI(goal);
    void IBoardRules.ObtainGoal_OnlyUI(ObtainedGoal goal) => Goals.ObtainGoal_OnlyUI(goal);
    void IBoardRules.CheckAfterCompleteGenerate(int elementID, int groupGoalID) => Goals.CheckAfterCompleteGenerate(elementID, groupGoalID);
    void IBoardRules.AddReservedElementID(int elementID) => Goals.AddReservedElementID(elementID);
    void IBoardRules.UpdateGoals() => Goals.UpdateInfo(true);
    void IBoardRules.NoteClearedPiece() => Goals.NoteClearedPiece();

    int IBoardRules.GetRandomInitPieceID() => Spawner.GetRandomInitPieceID();
    bool IBoardRules.IsAvailableColorType(PieceColorType colorType) => Spawner.IsAvailableColorType(colorType);
    int IBoardRules.GetAvailableColorCount() => Spawner.GetAvailableColorCount();
    PieceColorType IBoardRules.GetAvailableColorAt(int index) => Spawner.GetAvailableColorAt(index);
}
