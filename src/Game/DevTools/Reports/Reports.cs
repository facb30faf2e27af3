using System.IO.Compression;
using System.Text;

namespace Fernwick;

/// <summary>Sends reports to the developers: the player's record or the level's board, with a note.
/// Reports go to the same server as the game's logs.</summary>
public static class Reports
{
    public static bool UploadSaveData()
    {
        if (Global.Notes is not { } notes) return false;
        if (RecordKeeper.I.LoadRecord(RecordKeeper.MakeKey(notes.ID)) is not { } record) return false;
        AskForNote("savedata", "SaveData", ("current_savedata", Json.ObjectToJson(new SaveData(notes, record))));
        return true;
    }

    /// <summary>Sends the board, if it is at rest.</summary>
    public static bool UploadSnapshot()
    {
        if (InGameManager.I is not { State: InGameState.Play } level) return false;
        if (level.Logic.IsStrictPlayingOrWaiting()) PopupManager.I.ShowMsgBox("Still playing");
        else AskForNote("snapshot", "SnapShot", ("snapshot_current", Json.ObjectToJsonWithTypeHintName(new InGameSnapshotSaveData
        {
            fileLevelGroupID = level.StartInfo.fileLevelGroupID, fileLevel = level.StartInfo.fileLevelID, inGameSnapshot = level.Logic.GetSnapshot(),
        })));
        return true;
    }

    static void AskForNote(string kind, string title, (string Name, string Text) file) => UIInputTextAreaDev.Show(note =>
    {
        var player = Global.Player!;
        var name = $"{Global.Notes!.ID}_{kind}_{GameBuild.ApplicationVersion}_{DateTime.Now:yyyyMMdd_HHmmss}";
        var message = $"""
            [{title}] User ID : {player.UserID}
            Release Level : {player.Level}
            File Group ID : {player.GetFileLevelGroupID()}, File ID : {player.GetFileLevel()}
            MESSAGE : {note}
            """;
        var dimmer = ProgressDimmer.I.Hold("UploadReport");
        CloudLink.I.Cloud.Send($"reports/{name}.zip", Pack(("message.txt", message), ($"{file.Name}.txt", file.Text)))
            .HandleTask("UploadReport", isDone =>
        {
            dimmer.Dispose();
            PopupManager.I.ShowMsgBox(isDone ? "Finished upload" : "Failed to upload");
        });
    });

    static MemoryStream Pack(params ReadOnlySpan<(string Name, string Text)> files)
    {
        var packed = new MemoryStream();
        using (var archive = new ZipArchive(packed, ZipArchiveMode.Create, leaveOpen: true))
            foreach (var (name, text) in files)
            {
                using var entry = archive.CreateEntry(name).Open();
                entry.Write(Encoding.UTF8.GetBytes(text));
            }
        packed.Position = 0;
        return packed;
    }
}

/// <summary>A saved board, and the level that it belongs to.</summary>
public sealed class InGameSnapshotSaveData
{
    public int fileLevelGroupID, fileLevel;
    public InGameSnapshot? inGameSnapshot;
}
