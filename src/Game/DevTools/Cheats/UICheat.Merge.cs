namespace Fernwick;

/// <summary>Commands for the merge board and its puzzles. These commands use other protocols than `Protocol_Cheat`.</summary>
public sealed partial class UICheat
{
    static Dictionary<string, Func<CheatLine, bool>> MergeCommands => new()
    {
        ["setmergeelement"] = SetMergeElement, ["addmergereward"] = AddMergeReward, ["leaveisland"] = LeaveIsland,
        ["addpuzzlepiece"] = AddPuzzlePiece, ["clearpuzzle"] = static line => ChangePuzzle(ProtocolID.EpisodePuzzleExample, line),
        ["changepuzzles"] = static line => ChangePuzzle(ProtocolID.EpisodePuzzleMoveToNextEpisode, line),
    };

    /// <summary>Returns true if the protocol has succeeded. These protocols answer at once.</summary>
    static bool Ask(ProtocolID id, ARequestParam request)
    {
        var isDone = false;
        ProtocolManager.I.Ask<AResponseParam>(id, request, _ => isDone = true);
        if (isDone && MergeManager.I.Exists()) Global.MergePlay.MatchRecord();
        return isDone;
    }

    static bool SetMergeElement(CheatLine line) =>
        line.GetNumber(1) is { } x && line.GetNumber(2) is { } y && line.GetNumber(3) is { } id && Ask(ProtocolID.MergeSystem_SetElementOnBoard,
            new Protocol_MergeSystem_SetElementOnBoard.RequestParam { coord = new(x, y), elementID = id });

    static bool AddMergeReward(CheatLine line) =>
        line.GetNumber(1) is { } id && Ask(ProtocolID.MergeSystem_InsertToRewardElementInventory,
            new Protocol_MergeSystem_InsertToRewardElementInventory.RequestParam { ID = id });

    static bool LeaveIsland(CheatLine line)
    {
        if (!Ask(ProtocolID.GetNewMergeEpisode, new Protocol_GetNewMergeEpisode.RequestParam { forceRefresh = true })) return false;
        Global.I.RestartApplication();
        return true;
    }

    static bool AddPuzzlePiece(CheatLine line)
    {
        var request = new APuzzleProtocol.RequestParam { episodePuzzleID = Global.MergePlay.MergeInfo.currentEpisodeID };
        var (count, added) = (line.Count < 2 ? 1 : line.GetNumber(1) ?? 0, 0);
        while (added < count && Ask(ProtocolID.EpisodePuzzleMakePiece, request)) added++;
        return added > 0;
    }

    static bool ChangePuzzle(ProtocolID id, CheatLine line) =>
        line.GetNumber(1) is { } episode && Ask(id, new APuzzleProtocol.RequestParam { episodePuzzleID = episode });
}
