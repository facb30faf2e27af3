namespace Fernwick;

/// What was made anew while a level was played, or while the player was away.
public static class NewContents
{
    /// The lobby presents what was made anew.
    internal static void NoteNewContents(ARefreshingResponseParam response)
    {
        var (quest, carnival, bingo) = (response.newSingleQuest, response.newGrandCarnivalPlayData, response.newBingoMission);
        if (quest is null && carnival is null && bingo is null) return;
        Global.ChangeNotes(notes =>
        {
            if (quest is not null) notes.showRefreshSingleQuestUID = quest.UID;
            if (carnival is not null) notes.showRefreshGrandCarnivalUID = carnival.UID;
            if (bingo is not null) notes.showRefreshBingoMissionUID = bingo.UID;
        });
    }
}
