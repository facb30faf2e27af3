using System.Runtime.CompilerServices;
using System.Text.Json;

namespace Fernwick;

/// <summary>Reads authored tables: JSON with one row on each line, in which comments are allowed. An error names file, line and column:
/// "Data/DataBuildObject/ShopItemData.json:12: rewardID: ...".</summary>
static class DataFile
{
    /// <summary>Reads a list of rows. Throws if two rows have the same ID.</summary>
    public static DataTable ReadTable(string file, Type rowClass)
    {
        var type = JsonType.Of(rowClass);
        var rows = new List<AData>();
        var byID = new Dictionary<DataID, AData>();
        Read(file, (ref JsonInput input) =>
        {
            if (input.Json.TokenType != JsonTokenType.StartArray) throw new FormatException("A table is a list of rows in [ ].");
            while (input.Json.Read() && input.Json.TokenType != JsonTokenType.EndArray)
            {
                AData? row = null;
                type.Read(ref input, ref Unsafe.As<AData?, byte>(ref row));
                input.Member = "ID";
                if (row is null || !byID.TryAdd(row.GetID(), row)) throw new FormatException($"An earlier row has the ID {row?.GetID()}.");
                rows.Add(row);
            }
        });
        var array = (AData[])Array.CreateInstance(rowClass, rows.Count);
        rows.CopyTo(array);
        return new(array, byID);
    }

    public static T ReadRecord<T>(string file) where T : class
    {
        T? record = null;
        Read(file, (ref JsonInput input) => JsonType.Of(typeof(T)).Read(ref input, ref Unsafe.As<T?, byte>(ref record)));
        return record!;
    }

    /// <summary>Reads the texts of a language by category and ID. Throws if two texts have the same ID.</summary>
    public static Dictionary<string, Dictionary<string, string>> ReadTexts(string file)
    {
        var categories = new Dictionary<string, Dictionary<string, string>>();
        var ids = new HashSet<string>();
        Read(file, (ref JsonInput input) =>
        {
            while (input.Json.Read() && input.Json.TokenType == JsonTokenType.PropertyName)
            {
                var texts = categories[input.Json.GetString()!] = [];
                input.Json.Read();
                while (input.Json.Read() && input.Json.TokenType == JsonTokenType.PropertyName)
                {
                    input.Member = input.Json.GetString()!;
                    input.Json.Read();
                    if (!ids.Add(input.Member)) throw new FormatException("An earlier text has this ID.");
                    texts.Add(input.Member, input.Json.GetString()?.Trim() ?? throw new FormatException("This must be a text."));
                }
            }
        });
        return categories;
    }

    delegate void Reading(ref JsonInput input);

    static void Read(string file, Reading read)
    {
        var input = new JsonInput(File.ReadAllBytes(file), strict: true);
        try
        {
            input.Json.Read();
            read(ref input);
            while (input.Json.Read()) { }
        }
        catch (Exception e) when (JsonInput.IsFault(e))
        {
            throw input.Fault(Path.GetRelativePath(Content.Folder, file), e);
        }
    }
}
