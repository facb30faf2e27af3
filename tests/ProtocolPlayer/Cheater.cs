/// Asks for everything that only developers may have, and tells the answers.
static class Cheater
{
    public static void Ask(RulePlayer player)
    {
        player.ComeIn();
        Ask(ProtocolID.ChangeLevel, new Protocol_ChangeLevel.RequestParam { levelID = 60 });
        Ask(ProtocolID.ChangeLevelGroup, new Protocol_ChangeLevelGroup.RequestParam { levelGroupID = 1 });

        var merge = Record().mergeData;
        var small = merge.mergeBaseElementDataList.Find(static element => DataManager.I.GetMergeElementData(element.ID)!.GetCoordOffsetList().Count == 1)!;
        Ask(ProtocolID.MergeSystem_InsertToRewardElementInventory, new Protocol_MergeSystem_InsertToRewardElementInventory.RequestParam { ID = small.ID });
        Ask(ProtocolID.MergeSystem_SetElementOnBoard, new Protocol_MergeSystem_SetElementOnBoard.RequestParam { coord = small.coord });

        var puzzle = new APuzzleProtocol.RequestParam { episodePuzzleID = merge.currentEpisodeID };
        Ask(ProtocolID.EpisodePuzzleMoveToNextEpisode, puzzle);
        Ask(ProtocolID.EpisodePuzzleExample, puzzle);
        Ask(ProtocolID.EpisodePuzzleMakePiece, puzzle);
        Ask(ProtocolID.GetNewMergeEpisode, new Protocol_GetNewMergeEpisode.RequestParam { forceRefresh = true });

        void Ask(ProtocolID id, ARequestParam request) => Console.WriteLine($"answer {id} {player.Ask(id, request)?.errorCode}");
    }

    static ServerUserData Record() => FakeServer.I.LoadServerUserData(NetworkCommon.MakeServerUserDataKey(RulePlayer.UserID))!;
}
