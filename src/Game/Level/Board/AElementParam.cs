using System.Text.Json;
using System.Text.Json.Serialization;

namespace Fernwick;

public enum ElementParamID { None = 0, RemoteGoal = 1, Alphabet = 2 }

/// What the level data tells one single element, as a text with the kind in front.
[JsonDerivedType(typeof(EP_RemoteGoal), "InGame.EP_RemoteGoal")]
[JsonDerivedType(typeof(EP_Alphabet), "InGame.EP_Alphabet")]
public abstract class AElementParam
{
    [JsonIgnore] public abstract ElementParamID ElementParamID { get; }

    /// A new one, which says nothing yet.
    public static AElementParam? GetInstance(ElementParamID id) => id switch
    {
        ElementParamID.RemoteGoal => new EP_RemoteGoal(),
        ElementParamID.Alphabet => new EP_Alphabet(),
        _ => null,
    };

    public string ToJsonWithTypeHintName() => Json.ObjectToJsonWithTypeHintName(this);

    /// None for a text that is no parameter.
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

/// How many hits from afar each stage takes. Stages beyond the end of a list use its last entry.
public sealed class EP_RemoteGoal : AElementParam
{
    public List<int> remoteGoalCountList = [];
    public List<int> remoteGoalOrderList = [];

    [JsonIgnore] public override ElementParamID ElementParamID => ElementParamID.RemoteGoal;
}

public sealed class EP_Alphabet : AElementParam
{
    /// None leaves the letter to chance.
    public AlphabetID alphabetID;

    [JsonIgnore] public override ElementParamID ElementParamID => ElementParamID.Alphabet;
}
