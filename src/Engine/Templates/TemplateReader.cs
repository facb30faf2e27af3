using System.Xml;

namespace Engine;

/// <summary>Reads authored files and lists everything that is wrong in them.</summary>
sealed partial class TemplateReader(Resources resources, Template? template = null, Func<AuthoredName, string?>? check = null)
{
    readonly TemplatePlan _plan = new(template);
    readonly HashSet<Markup> _faulty = [];

    /// <summary>Elements from which the plan's nodes and components are read, by the same indexes.
    /// Kept apart from the plan, which lives as long as the game.</summary>
    readonly List<Markup> _nodes = [], _components = [];

    /// <summary>The node whose components are being read. Null while the tree of nodes is read, and in a file of records.</summary>
    NodePlan? _currentNode;

    (Type Owner, string Member) _currentMember;

    internal List<Fault> Faults { get; } = [];

    /// <summary>Reads a template without ever throwing: what is wrong is listed in `Faults`, marked in the plan and left out.</summary>
    internal TemplatePlan ReadTemplate(string path, string? file)
    {
        var root = file is null ? null : Open(file, new(file, 1));
        if (file is null) Report(new(path, 0), "there is no such template");
        if (root is { Name: not "Node" }) Report(root.Place, $"a template begins with <Node>, not <{root.Name}>");
        _plan.IsBroken = root is not { Name: "Node" };
        Add(_plan.IsBroken ? new("Node", default) : ExpandFile(root!, file!, []), -1);
        foreach (var node in _plan.Nodes)
        {
            _currentNode = node;
            for (var c = node.FirstComponent; c < node.EndComponent; c++)
                _plan.Components[c].Settings = ReadMembers(_plan.Components[c].Type, _components[c]);
        }
        foreach (var node in _plan.Nodes) node.IsFaulty = _plan.IsBroken || _faulty.Contains(_nodes[node.Index]);
        return _plan;
    }

    internal bool IsRecord(string file) => Open(file, new(file, 1)) is { Name: not "Node" };

    Markup? Open(string file, Place place)
    {
        try
        {
            return resources.MarkupOf(file);
        }
        catch (XmlException e)
        {
            Report(file == place.File ? place with { Line = e.LineNumber } : place, $"{file} is no sound XML: {e.Message}");
            return null;
        }
    }

    void Report(Place place, string message) => Report(_currentNode is null ? null : _nodes[_currentNode.Index], place, message);

    void Report(Markup? culprit, Place place, string message)
    {
        if (culprit is not null) _faulty.Add(culprit);
        var fault = new Fault(place, message);
        if (!Faults.Contains(fault)) Faults.Add(fault);
    }

    // ---- nodes

    void Add(Markup markup, int parent)
    {
        var node = new NodePlan(_plan, _plan.Nodes.Count, parent) { FirstComponent = _plan.Components.Count };
        _plan.Nodes.Add(node);
        _nodes.Add(markup);
        foreach (var attribute in markup.Attributes) ReadNodeAttribute(node, attribute);
        foreach (var child in markup.Children)
        {
            if (child.Name == "Node") continue;
            if (TypeNames.Find(child.Name, typeof(Component), out var problem) is not { } type) Report(markup, child.Place, problem);
            else if (!Members.CanCreate(type)) Report(markup, child.Place, $"{type.Name} has no constructor without arguments");
            else
            {
                _plan.Components.Add(new(Members.Of(type), child.Place));
                _components.Add(child);
            }
        }
        node.EndComponent = _plan.Components.Count;
        foreach (var child in markup.Children) if (child.Name == "Node") Add(child, node.Index);
        node.End = _plan.Nodes.Count;
    }

    static bool IsNodeAttribute(string name) =>
        name is "name" or "template" or "rect" or "pivot" or "position" or "rotation" or "scale" or "layer" or "tag" or "active";

    void ReadNodeAttribute(NodePlan node, Markup.Attribute attribute)
    {
        if (WithDefaults(attribute.Value) is not { } text) return;
        switch (attribute.Name)
        {
            case "name": node.Name = text; break;
            case "tag": node.Tag = text; break;
            case "rect": node.Rect = RectPlan.Parse(text) ?? Refuse<RectPlan>(RectPlan.Rule); break;
            case "pivot": node.Pivot = Parse(node.Pivot); break;
            case "position": node.Position = Parse(node.Position); break;
            case "scale": node.Scale = Parse(node.Scale); break;
            case "rotation": node.Rotation = Parse(node.Rotation); break;
            case "active": node.IsActive = Parse(node.IsActive); break;
            case "layer":
                node.Layer = Layers.Find(text);
                if (node.Layer < 0) Refuse<object>("there is no such layer");
                break;
            case "template": break;
            default: Report(_nodes[node.Index], attribute.Place, $"a node has no '{attribute.Name}'"); break;
        }

        T Parse<T>(T instead)
        {
            if (AuthoredText.TryParse(typeof(T), text, out var value, out var problem)) return (T)value!;
            Report(_nodes[node.Index], attribute.Place, $"{attribute.Name}: {problem}");
            return instead;
        }

        T? Refuse<T>(string problem) where T : class
        {
            Report(_nodes[node.Index], attribute.Place, $"{attribute.Name}=\"{text}\": {problem}");
            return null;
        }
    }
}
