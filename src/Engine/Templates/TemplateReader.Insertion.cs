using System.Text.RegularExpressions;

namespace Engine;

sealed partial class TemplateReader
{
    /// <summary>Expands a whole file. The template gets the file's name unless it has one of its own.</summary>
    Markup ExpandFile(Markup root, string file, List<string> outer)
    {
        var expanded = Expand(root, [.. outer, file]);
        if (expanded["name"] is null) expanded.Set(new("name", Path.GetFileNameWithoutExtension(file), root.Place));
        return expanded;
    }

    /// <summary>Returns a copy of a node, with the templates that it names inserted.
    /// `files`: the files around this node, which can't be inserted again.</summary>
    Markup Expand(Markup node, List<string> files)
    {
        if (node["template"] is { } path) return Insert(node, path, files);
        return new(node.Name, node.Place)
        {
            Attributes = [.. node.Attributes],
            Children = node.Children.ConvertAll(child => child.Name == "Node" ? Expand(child, files) : child.Copy()),
        };
    }

    /// <summary>Returns the template that a node names, changed by everything that the node says itself.</summary>
    Markup Insert(Markup node, string path, List<string> files)
    {
        var place = node.Attributes.Find(static a => a.Name == "template").Place;
        var file = resources.Find(path, ".xml");
        var source = file is null || files.Contains(file) ? null : Open(file, place);
        if (source is not { Name: "Node" })
        {
            var bare = new Markup("Node", node.Place) { Attributes = node.Attributes.FindAll(static a => IsNodeAttribute(a.Name)) };
            Report(bare, place, file is null ? $"there is no template '{path}'"
                : files.Contains(file) ? $"'{path}' would contain itself" : $"'{path}' is no template");
            return bare;
        }
        var inserted = ExpandFile(source, file!, files);
        Change(inserted, node, files);
        return inserted;
    }

    /// <summary>Applies the attributes, components and nodes of `changes` to a node: what both have is changed, what is new is added.</summary>
    void Change(Markup node, Markup changes, List<string> files)
    {
        if (changes["name"] is not null && node["name"] is { } name) node.FormerNames.Add(name);
        foreach (var attribute in changes.Attributes)
        {
            if (IsNodeAttribute(attribute.Name)) node.Set(attribute);
            else if (!Fill(node, attribute) && !SetOnComponent(node, attribute))
                Report(node, attribute.Place, $"neither the node nor its template has a '{attribute.Name}'");
        }
        // The second <Sprite> of the changes stands for the second one of the node.
        var changedComponents = new List<Markup>();
        foreach (var child in changes.Children)
        {
            if (child.Name == "Node") ChangeNodeBelow(node, child, files);
            else changedComponents.Add(ChangeComponent(node, child, changedComponents));
        }
    }

    /// <summary>Changes the node of this name below, or replaces it if the change names a template. Without such a node, adds a new one.</summary>
    void ChangeNodeBelow(Markup top, Markup change, List<string> files)
    {
        if ((change["name"] is { } name ? FindBelow(top, name) : null) is not var (parent, node)) top.Children.Add(Expand(change, files));
        else if (change["template"] is null) Change(node, change, files);
        else parent.Children[parent.Children.IndexOf(node)] = Expand(change, files);
    }

    /// <summary>Changes the node's first component of this kind that is not in `changedBefore`, or adds one. Returns that component.</summary>
    static Markup ChangeComponent(Markup node, Markup change, List<Markup> changedBefore)
    {
        if (node.Children.Find(own => own.Name == change.Name && !changedBefore.Contains(own)) is not { } component)
        {
            node.Children.Add(component = change.Copy());
            return component;
        }
        foreach (var attribute in change.Attributes) component.Set(attribute);
        component.Children.RemoveAll(own => change.Children.Exists(part => Members.AreSame(own.Name, part.Name)));
        component.Children.AddRange(change.Copy().Children);
        return component;
    }

    static bool SetOnComponent(Markup node, Markup.Attribute attribute)
    {
        foreach (var child in node.Children)
        {
            if (child.Name == "Node" || TypeNames.Find(child.Name, typeof(Component), out _) is not { } type || Members.Of(type)
                .Find(attribute.Name) is null) continue;
            child.Set(attribute);
            return true;
        }
        return false;
    }

    /// <summary>Returns the nearest node of this name below, and its parent. Searches level by level.</summary>
    static (Markup Parent, Markup Node)? FindBelow(Markup node, string name)
    {
        var level = new Queue<Markup>([node]);
        while (level.TryDequeue(out var parent))
        {
            foreach (var child in parent.Children)
            {
                if (child.Name != "Node") continue;
                if (child["name"] == name) return (parent, child);
                level.Enqueue(child);
            }
        }
        return null;
    }

    // ---- open places: "{name}" or "{name:default}", alone or within a text

    [GeneratedRegex(@"\{([A-Za-z]\w*)(?::([^{}]*))?\}")]
    private static partial Regex OpenPlace();

    /// <summary>Puts the value in place of each "{name}" in the template that has the value's name. Returns false if there is none.</summary>
    static bool Fill(Markup template, Markup.Attribute value)
    {
        var filled = false;
        for (var i = 0; i < template.Attributes.Count; i++)
        {
            var text = template.Attributes[i].Value;
            if (!text.Contains('{')) continue;
            var changed = OpenPlace().Replace(text, place => place.Groups[1].Value == value.Name ? value.Value : place.Value);
            if (changed == text && !OpenPlace().Matches(text).Any(place => place.Groups[1].Value == value.Name)) continue;
            template.Attributes[i] = template.Attributes[i] with { Value = changed, Place = value.Place };
            filled = true;
        }
        foreach (var child in template.Children) filled |= Fill(child, value);
        return filled;
    }

    /// <summary>Returns the text with the default in place of each "{name:default}" that got no value.
    /// Null if a "{name}" has no default: then the attribute is left out.</summary>
    static string? WithDefaults(string text)
    {
        if (!text.Contains('{')) return text;
        var isOpen = false;
        var settled = OpenPlace().Replace(text, place =>
        {
            isOpen |= !place.Groups[2].Success;
            return place.Groups[2].Value;
        });
        return isOpen ? null : settled;
    }
}
