/*
 * Plain data for the starting cells, each with its base and cover element and their stages and
 * parameters.
 */
namespace Fernwick;

/// The cells with which a level starts.
public sealed class InGameLevelSubData_Board
{
    public List<CellData> cellDataList = [];

    public sealed class CellData
    {
        public bool spawn;
        /// <summary>
        /// INVALID_COORD until filled in, so that an unset coordinate is not mistaken for a real
        /// cell.
        /// </summary>
        public Coord coord = Common.INVALID_COORD;
        public BoardCellType type = BoardCellType.Down;
        public int baseElementID;
        public int baseElementStage;
        public List<string>? baseElementParamList;
        public int coverElementID;
        public int coverElementStage;
        public List<string>? coverElementParamList;
        public Coord senderCoord = Common.INVALID_COORD;
        public Coord receiverCoord = Common.INVALID_COORD;
    }
}
