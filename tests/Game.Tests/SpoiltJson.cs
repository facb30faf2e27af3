using System.Text.Json.Nodes;

namespace Game.Tests;

/// What somebody may have made of a stored record.
static class SpoiltJson
{
    static readonly string[] odd = ["null", "0", "-1", "-2147483648", "2147483647", "9223372036854775807", "-9223372036854775808", "1e300", "true",
        "\"\"", "\"x\"", "[]", "{}", "[null]", "[[[]]]", "{\"ID\":-1}", "[{},{}]"];

    /// Numbers, lists and records where others were, or a text that ends too early.
    public static string From(string json, Random random)
    {
        if (random.Next(10) == 0) return json[..random.Next(json.Length)];
        var root = JsonNode.Parse(json)!;
        for (var i = random.Next(1, 8); i > 0; i--)
        {
            var node = root;
            while (true)
            {
                var children = node switch { JsonObject record => [.. record.Select(static member => member.Value)], JsonArray list =>
                    (JsonNode?[])[.. list], _ => [] };
                if (children.Length == 0 || node != root && random.Next(4) == 0) break;
                if (children[random.Next(children.Length)] is not { } child) break;
                node = child;
            }
            if (node != root) node.ReplaceWith(JsonNode.Parse(odd[random.Next(odd.Length)]));
        }
        return root.ToJsonString();
    }
}
