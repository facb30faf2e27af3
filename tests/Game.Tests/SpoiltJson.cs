using System.Text.Json.Nodes;

namespace Game.Tests;

/// <summary>Damages stored records at random.</summary>
static class SpoiltJson
{
    static readonly string[] _odd = ["null", "0", "-1", "2", "7", "120", "500", "9999", "-2147483648", "2147483647", "9223372036854775807",
        "-9223372036854775808", $"{DateTime.MaxValue.Ticks}", $"{new DateTime(2019, 1, 1).Ticks}", $"{new DateTime(2060, 1, 1).Ticks}", "1e300", "true",
        "\"\"", "\"x\"", "[]", "{}", "[null]", "[[[]]]", "{\"ID\":-1}", "[{},{}]"];

    /// <summary>Returns the text with other values in some places, or cut off.</summary>
    public static string From(string json, Random random)
    {
        if (random.Next(10) == 0) return json[..random.Next(json.Length)];
        var root = JsonNode.Parse(json)!;
        for (var i = random.Next(1, 8); i > 0; i--) Change(root, random);
        return root.ToJsonString();
    }

    /// <summary>Replaces, doubles or removes one value. Returns the path to it.</summary>
    public static string Change(JsonNode root, Random random)
    {
        var node = root;
        while (true)
        {
            var children = node switch
            {
                JsonObject record => [.. record.Select(static member => member.Value).OfType<JsonNode>()], JsonArray list => [.. list.OfType<JsonNode>()],
                _ => new List<JsonNode>(),
            };
            if (children.Count == 0 || node != root && random.Next(4) == 0) break;
            node = children[random.Next(children.Count)];
        }
        var path = node.GetPath();
        if (node == root) return path;
        if (random.Next(12) > 0) node.ReplaceWith(JsonNode.Parse(_odd[random.Next(_odd.Length)]));
        else if (node.Parent is JsonObject record) record.Remove(node.GetPropertyName());
        else node.Parent!.AsArray().Insert(node.GetElementIndex(), node.DeepClone());
        return path;
    }
}
