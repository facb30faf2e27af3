using System.IO.Compression;
using System.Security.Cryptography;

namespace Fernwick;

/// Loads a player's record onto this computer, so that a reported state can be played: from the server, or from the file of a report.
public sealed partial class CloudLink
{
    /// Calls back with the ID of the player who has the record on this computer, or with null. Errors are shown on the screen.
    public void LoadRecordFromCloud(string userUID, Action<string?> callback)
    {
        if (File.Exists(userUID)) SaveRecordToLocal(ReadReport(userUID), callback);
        else if (cloud is not RemoteCloud server || SupportKey == "") TellOfNone(userUID, callback);
        else
        {
            var dimmer = ProgressDimmer.I.Hold("CloudLink.LoadRecord");
            server.FindRecordOf(ReadPlayerID(userUID), SupportKey).HandleTask("GetPlayerRecord", (isDone, fields) =>
            {
                dimmer.Dispose();
                if (isDone) SaveRecordToLocal(Read(fields), callback);
                else TellOfNone(userUID, callback);
            });
        }
    }

    /// The server gives other players' records only to somebody with this key.
    static string SupportKey => Environment.GetEnvironmentVariable("FERNWICK_SUPPORT_KEY") ?? "";

    /// Players know only the encrypted form of their ID.
    public static string ReadPlayerID(string userUID)
    {
        try
        {
            return Cipher.Decrypt(userUID);
        }
        catch (Exception e) when (e is FormatException or CryptographicException)
        {
            return userUID;
        }
    }

    static void TellOfNone(string userUID, Action<string?> callback)
    {
        ToastManager.I.Show($"User not found.\n<color=red>userUID:{userUID}</color>");
        callback(null);
    }

    static PlayerRecord? ReadReport(string file)
    {
        try
        {
            using var archive = ZipFile.OpenRead(file);
            using var text = new StreamReader(archive.GetEntry("current_savedata.txt")?.Open() ?? Stream.Null);
            return Json.JsonToObject<SaveData>(text.ReadToEnd())?.TryParse(out _, out var record) is true ? PlayerRecord.Tidy(record) : null;
        }
        catch (Exception e) when (e is IOException or InvalidDataException or UnauthorizedAccessException or System.Text.Json.JsonException)
        {
            Log.Error("Cloud", "The report can't be read.", e);
            return null;
        }
    }

    static void SaveRecordToLocal(PlayerRecord? record, Action<string?> callback)
    {
        if (record is null || string.IsNullOrEmpty(record.userID))
        {
            ToastManager.I.Show(record is null ? "<color=red>server user data is null.</color>" : "<color=red>userID is null or empty.</color>");
            callback(null);
        }
        else if (!NotesKeeper.I.ContainsUserID(record.userID))
        {
            var notes = new PlayerNotes { ID = record.userID, startLevelGroup = record.levelGroupID, startLevel = record.level,
                isOnReleaseLevel = true, languageID = StringDataManager.I.LanguageID, installedVersion = GameBuild.ApplicationVersion,
                toldContents = DataManager.I.GetContentsOpenAt(record.level) };
            notes.SetInstalledTime(GameTimeManager.UtcNow);
            NotesKeeper.I.AddNotes(notes);
            Save();
        }
        else PopupManager.I.Push(PopupID.MsgConfirm, new UIMsgConfirm.Param
        {
            Title = "Confirm overwrite", Contents = "A record with this UID exists.\nOverwrite it?",
            OnConfirmAction = isSure =>
            {
                if (!isSure)
                {
                    callback(null);
                    return;
                }
                ToastManager.I.Show("The new record has replaced the old one.");
                Save();
            },
        }, hidePrev: false);

        // Only saves the record on this computer: the server doesn't hear of it.
        void Save()
        {
            RecordKeeper.I.SaveRecord(RecordKeeper.MakeKey(record.userID), record);
            Log.Info("Cloud", $"The record of {record.userID} is stored here.");
            callback(record.userID);
        }
    }
}
