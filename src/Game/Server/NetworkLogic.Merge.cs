namespace Fernwick;

/// The merge board, brought up to date when the record is loaded.
public static partial class NetworkLogic
{
    public static bool CheckRefreshMerge(ServerUserData record) => false;
    public static bool FixMerge(ServerUserData record) => false;
    public static void CheckInitMergeGeneratePuzzlePiece(ServerUserData record) { }
}
