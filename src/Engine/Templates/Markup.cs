using System.Xml;

namespace Engine;

/// <summary>An element of an authored XML file, with its file and line.</summary>
sealed class Markup(string name, Place place)
{
    internal readonly record struct Attribute(string Name, string Value, Place Place);

    internal string Name { get; } = name;
    internal Place Place { get; } = place;
    internal List<Attribute> Attributes { get; init; } = [];
    internal List<Markup> Children { get; init; } = [];
    internal string Text { get; private set; } = "";

    /// <summary>Names that the root of an inserted template had before: references inside that template still use them.</summary>
    internal List<string> FormerNames { get; } = [];

    internal string? this[string attribute]
    {
        get
        {
            foreach (var own in Attributes) if (own.Name == attribute) return own.Value;
            return null;
        }
    }

    internal void Set(Attribute attribute)
    {
        var at = Attributes.FindIndex(own => Members.AreSame(own.Name, attribute.Name));
        if (at >= 0) Attributes[at] = attribute;
        else Attributes.Add(attribute);
    }

    internal Markup Copy() =>
        new(Name, Place) { Attributes = [.. Attributes], Children = Children.ConvertAll(static child => child.Copy()), Text = Text };

    /// <summary>Returns the whole element as text, to tell whether a changed file has changed it.</summary>
    public override string ToString() =>
        $"<{Name}{string.Concat(Attributes.Select(static a => $" {a.Name}=\"{a.Value}\""))}>{Text}{string.Concat(Children)}</{Name}>";

    /// <summary>Reads an XML file, or throws an XmlException. `shownAs`: the file's name in faults.</summary>
    internal static Markup Read(string file, string shownAs)
    {
        using var reader = XmlReader.Create(file, new() { IgnoreComments = true, IgnoreWhitespace = true, IgnoreProcessingInstructions = true });
        var lines = (IXmlLineInfo)reader;
        var open = new Stack<Markup>();
        while (reader.Read())
        {
            switch (reader.NodeType)
            {
                case XmlNodeType.Element:
                    var element = new Markup(reader.LocalName, new(shownAs, lines.LineNumber));
                    if (open.TryPeek(out var parent)) parent.Children.Add(element);
                    var isClosed = reader.IsEmptyElement;
                    while (reader.MoveToNextAttribute()) element.Attributes.Add(new(reader.LocalName, reader.Value, new(shownAs, lines.LineNumber)));
                    if (!isClosed) open.Push(element);
                    else if (open.Count == 0) return element;
                    break;
                case XmlNodeType.Text or XmlNodeType.CDATA:
                    open.Peek().Text += reader.Value.Trim();
                    break;
                case XmlNodeType.EndElement:
                    var ended = open.Pop();
                    if (open.Count == 0) return ended;
                    break;
            }
        }
        throw new XmlException("The file is empty.");
    }
}
