using System.IO.Compression;
using System.Security.Cryptography;

namespace Fernwick;

/// <summary>Loads a player's record onto this computer, from the server or from the file of a report.
/// So developers can play a reported state.</summary>
public static class RecordImport
{
    /// <summary>Loads the record of a player ID, or of a report's file.
    /// Calls back with the player's ID, or with null after an error, which is shown on the screen.</summary>
    public static void Load(string userUID, Action<string?> callback)
    {
        if (File.Exists(userUID)) SaveRecordToLocal(ReadReport(userUID), callback);
        else if (CloudLink.I.Cloud is not RemoteCloud server || SupportKey == "") TellOfNone(userUID, callback);
        else
        {
            var dimmer = ProgressDimmer.I.Hold(nameof(RecordImport));
            server.FindRecordOf(ReadPlayerID(userUID), SupportKey).HandleTask("GetPlayerRecord", (isDone, fields) =>
            {
                dimmer.Dispose();
                if (isDone) SaveRecordToLocal(CloudLink.Read(fields), callback);
                else TellOfNone(userUID, callback);
            });
        }
    }

    /// <summary>Key of the support. The server gives the records of other players only to those who have this key.</summary>
    static string SupportKey => Environment.GetEnvironmentVariable("FERNWICK_SUPPORT_KEY") ?? "";

    /// <summary>Decrypts a player's ID, because players see only the encrypted form. Returns a plain ID unchanged.</summary>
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

        // Save the record only on this computer, not on the server.
        void Save()
        {
            RecordKeeper.I.SaveRecord(RecordKeeper.MakeKey(record.userID), record);
            Log.Info("Cloud", $"The record of {record.userID} is stored here.");
            callback(record.userID);
        }
    }
}
