using System.Text.Json;
using System.Text.Json.Serialization;

namespace Fernwick;

public enum ElementParamID { None = 0, RemoteGoal = 1, Alphabet = 2 }

/// <summary>A setting for a single element in the level data, stored as JSON together with its kind.</summary>
[JsonDerivedType(typeof(EP_RemoteGoal), "InGame.EP_RemoteGoal")]
[JsonDerivedType(typeof(EP_Alphabet), "InGame.EP_Alphabet")]
public abstract class AElementParam
{
    [JsonIgnore] public abstract ElementParamID ElementParamID { get; }

    /// <summary>Returns a new parameter of this kind without values, or null for an unknown kind.</summary>
    public static AElementParam? GetInstance(ElementParamID id) => id switch
    {
        ElementParamID.RemoteGoal => new EP_RemoteGoal(),
        ElementParamID.Alphabet => new EP_Alphabet(),
        _ => null,
    };

    public string ToJsonWithTypeHintName() => Json.ObjectToJsonWithTypeHintName(this);

    /// <summary>Reads a parameter from its JSON. Returns null if the text is damaged.</summary>
    public static AElementParam? Read(string text)
    {
        try
        {
            return Json.JsonToObjectWithTypeHintName<AElementParam>(text);
        }
        catch (JsonException)
        {
            return null;
        }
    }
}

/// <summary>Numbers of pieces that each stage collects, and the order of the elements that collect the same colour: the lowest number comes first.
/// Stages beyond the end of a list use its last entry.</summary>
public sealed class EP_RemoteGoal : AElementParam
{
    public List<int> remoteGoalCountList = [];
    public List<int> remoteGoalOrderList = [];

    [JsonIgnore] public override ElementParamID ElementParamID => ElementParamID.RemoteGoal;
}

public sealed class EP_Alphabet : AElementParam
{
    /// <summary>Letter of the element; `None` for a random letter.</summary>
    public AlphabetID alphabetID;

    [JsonIgnore] public override ElementParamID ElementParamID => ElementParamID.Alphabet;
}
