/// <summary>Asks for everything that only developers may have, and prints the answers.</summary>
static class Cheater
{
    public static void Ask(RulePlayer player)
    {
        player.ComeIn();
        Ask(ProtocolID.ChangeLevel, new Protocol_ChangeLevel.RequestParam { levelID = 60 });
        Ask(ProtocolID.ChangeLevelGroup, new Protocol_ChangeLevelGroup.RequestParam { levelGroupID = 1 });

        var merge = Record().mergeData;
        var small = merge.mergeBaseElementDataList.Find(static element =>
            DataManager.I.GetMergeElementData(element.ID)!.GetCoordOffsetList().Count == 1)!;
        Ask(ProtocolID.MergeSystem_InsertToRewardElementInventory,
            new Protocol_MergeSystem_InsertToRewardElementInventory.RequestParam { ID = small.ID });
        Ask(ProtocolID.MergeSystem_SetElementOnBoard, new Protocol_MergeSystem_SetElementOnBoard.RequestParam { coord = small.coord });

        var puzzle = new APuzzleProtocol.RequestParam { episodePuzzleID = merge.currentEpisodeID };
        Ask(ProtocolID.EpisodePuzzleMoveToNextEpisode, puzzle);
        Ask(ProtocolID.EpisodePuzzleExample, puzzle);
        Ask(ProtocolID.EpisodePuzzleMakePiece, puzzle);
        Ask(ProtocolID.GetNewMergeEpisode, new Protocol_GetNewMergeEpisode.RequestParam { forceRefresh = true });

        Ask(ProtocolID.Cheat, new Protocol_Cheat.RequestParam { cheat = "setgold 5000" });
        Ask(ProtocolID.Cheat_InGameBooster, new Protocol_Cheat_InGameBooster.RequestParam { boosterID = 1, boosterCount = 9 });
        // Tell whether the button of the console is there to touch.
        player.World.Set(new DevSettings { ShowsTools = true });
        var tools = Template.Get("UI/Screens/UIManager").Instantiate(player.World).Find("tools");
        Tell("Tools", tools is { IsActive: true } ? ProtocolErrorCode.Success : ProtocolErrorCode.Fail);

        void Ask(ProtocolID id, ARequestParam request) => Tell($"{id}", player.Ask(id, request)?.errorCode);
        static void Tell(string what, ProtocolErrorCode? answer) => Console.WriteLine($"answer {what} {answer}");
    }

    static PlayerRecord Record() => RecordKeeper.I.LoadRecord(RecordKeeper.MakeKey(RulePlayer.UserID))!;
}
