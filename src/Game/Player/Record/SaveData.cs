using System.Diagnostics.CodeAnalysis;
using System.Text.Json;

namespace Fernwick;

/// <summary>A player's settings and record in one file, for a report or a test.</summary>
public sealed class SaveData
{
    public string notesJson = "";
    public string recordJson = "";

    public SaveData() { }
    public SaveData(string notesJson, string recordJson) =>
        (this.notesJson, this.recordJson) = (notesJson, recordJson);
    public SaveData(PlayerNotes playerNotes, PlayerRecord playerRecord) : this(Json.ObjectToJson(playerNotes), Json.ObjectToJson(playerRecord)) { }

    /// <summary>Returns false if the settings or the record can't be read.</summary>
    public bool TryParse([NotNullWhen(true)] out PlayerNotes? playerNotes, [NotNullWhen(true)] out PlayerRecord? playerRecord)
    {
        (playerNotes, playerRecord) = (null, null);
        try
        {
            var (notes, record) = (Json.JsonToObject<PlayerNotes>(notesJson), Json.JsonToObject<PlayerRecord>(recordJson));
            if (notes is null || record is null) return false;
            (playerNotes, playerRecord) = (notes, record);
            return true;
        }
        catch (JsonException e)
        {
            Log.Error("Save", "The saved data can't be read.", e);
            return false;
        }
    }
}
