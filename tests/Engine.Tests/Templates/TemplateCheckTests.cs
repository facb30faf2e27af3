namespace Engine.Tests;

public sealed class Picky : Component
{
    public int Even { get; set => field = value % 2 == 0 ? value : throw new ArgumentException("odd"); }
    public string[] Sounds = [];
}

public class TemplateCheckTests
{
    [Fact]
    public void Every_fault_of_every_file_is_found_once()
    {
        using var authored = new Authored(
            ("fine.xml", "<Node><Picky sounds='hit' even='2' /></Node>"),
            ("ui/part.xml", "<Node>\n<Nothing /></Node>"),
            ("ui/a.xml", "<Node>\n<Node template='ui/part' />\n<Picky sounds='hit, bang' />\n<Picky even='3' /></Node>"),
            ("steps.xml", "<Steps>\n<Say text='x' txt='y' /></Steps>"),
            ("torn.xml", "<Node>\n"));
        Assert.Equal(
            [
                "steps.xml:2: Say has no 'txt'",
                "torn.xml:2: torn.xml is no sound XML: Unexpected end of file has occurred. "
                    + "The following elements are not closed: Node. Line 2, position 1.",
                "ui/a.xml:3: there is no sound 'bang'",
                "ui/a.xml:4: Picky refuses Even = \"3\": odd",
                "ui/part.xml:2: there is no component 'Nothing'",
            ],
            authored.Check(name => name is { Member: "Sounds", Value: not "hit" } ? $"there is no sound '{name.Value}'" : null));
        Assert.Empty(authored.Errors);
    }
}
