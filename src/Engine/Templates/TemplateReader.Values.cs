using System.Reflection;

namespace Engine;

sealed partial class TemplateReader
{
    /// A record from a file whose root element names its type, or just stands for the type that is asked for.
    internal static object? ReadRecord(Resources resources, string file, Type type)
    {
        var reader = new TemplateReader(resources);
        var value = reader.ReadRecord(file, type);
        foreach (var fault in reader.Faults) Log.Error("Asset", fault.ToString());
        return value?.For(default);
    }

    internal Value? ReadRecord(string file, Type type)
    {
        if (Open(file, new(file, 1)) is not { } root) return null;
        var named = TypeNames.Find(root.Name, type, out var problem);
        if (named is null) Report(root, root.Place, problem);
        return named is null ? null : ReadElement(named, root, null);
    }

    Setting[] ReadMembers(ComponentPlan component, NodePlan node) => ReadMembers(component.Type, component.Markup, node);

    /// Everything that an element says about the members of its component or record.
    Setting[] ReadMembers(Members type, Markup element, NodePlan? node)
    {
        var settings = new List<Setting>();
        foreach (var attribute in element.Attributes)
        {
            if (Settled(attribute.Value) is not { } text) continue;
            if (type.Find(attribute.Name) is not { } member)
            {
                Report(Culprit(node, element), attribute.Place, $"{type.Type.Name} has no '{attribute.Name}'");
                continue;
            }
            reading = (type.Type, member.Info.Name);
            if (ReadText(member.Type, text, attribute.Place, element, node) is { } value) settings.Add(new(member, value, text, attribute.Place));
        }

        Dictionary<Member, List<Value>>? loose = null;
        foreach (var child in element.Children)
        {
            if (type.Find(child.Name) is { } member)
            {
                reading = (type.Type, member.Info.Name);
                if (ReadElement(member.Type, child, node) is { } value) settings.Add(new(member, value, child.ToString(), child.Place));
            }
            else if (FindRoomFor(child, type, node) is { } room && ReadElement(room.Type, child, node) is { } item)
            {
                loose ??= [];
                if (!loose.TryGetValue(room.Member, out var items)) loose[room.Member] = items = [];
                items.Add(item);
            }
        }
        if (loose is null) return [.. settings];
        foreach (var (member, items) in loose)
            settings.Add(new(member, ListValue.ItemOf(member.Type) is { } itemType ? new ListValue(member.Type, itemType, [.. items]) : items[^1], element.ToString(), element.Place));
        return [.. settings];
    }

    /// An element that names a type instead of a member goes into the one member that takes it.
    (Member Member, Type Type)? FindRoomFor(Markup element, Members owner, NodePlan? node)
    {
        var rooms = new List<(Member Member, Type Type)>();
        foreach (var member in owner.All)
        {
            var kind = ListValue.ItemOf(member.Type) ?? member.Type;
            if (IsRecord(kind) && TypeNames.Find(element.Name, kind, out _) is { } type) rooms.Add((member, type));
        }
        if (rooms.Exists(static room => room.Member.IsPublic)) rooms.RemoveAll(static room => !room.Member.IsPublic);
        if (rooms.Count == 1) return rooms[0];
        Report(Culprit(node, element), element.Place, rooms.Count == 0 ? $"{owner.Type.Name} has no '{element.Name}'" : $"{owner.Type.Name} has several members for a {element.Name}: put it into one of them");
        return null;
    }

    static bool IsRecord(Type type) => type != typeof(object) && type != typeof(string) && !type.IsPrimitive && !type.IsEnum && !IsPart(type) && !type.IsSubclassOf(typeof(Delegate)) && (type.IsAbstract || Members.CanCreate(type));

    /// A value written as an element: a list of elements, a record with members of its own, or a longer text.
    Value? ReadElement(Type type, Markup element, NodePlan? node)
    {
        if (ListValue.ItemOf(type) is { } itemType)
        {
            if (element.Children.Count == 0) return ReadText(type, element.Text, element.Place, element, node);
            var items = new List<Value>();
            foreach (var child in element.Children) if (ReadItem(itemType, child, node) is { } item) items.Add(item);
            return new ListValue(type, itemType, [.. items]);
        }
        if (element.Text != "" || (element.Children.Count == 0 && element.Attributes.Count == 0 && !IsRecord(type))) return ReadText(type, element.Text, element.Place, element, node);
        if (type.IsAbstract && element.Children is [var only]) return ReadItem(type, only, node);
        if (IsRecord(type) && !type.IsAbstract)
        {
            var record = new RecordValue(Members.Of(type), ReadMembers(Members.Of(type), element, node));
            return record.IsShared ? new FixedValue(record.For(default)) : record;
        }
        Report(Culprit(node, element), element.Place, $"a {type.Name} can't be written like this");
        return null;
    }

    /// An item is called by its type, or just "Item".
    Value? ReadItem(Type itemType, Markup element, NodePlan? node)
    {
        if (element.Name == "Item") return ReadElement(itemType, element, node);
        if (TypeNames.Find(element.Name, itemType, out var problem) is { } type) return ReadElement(type, element, node);
        Report(Culprit(node, element), element.Place, problem);
        return null;
    }

    Value? ReadText(Type type, string text, Place place, Markup element, NodePlan? node)
    {
        var problem = "";
        if (type == typeof(string))
        {
            if (check?.Invoke(new(reading.Owner, reading.Member, text)) is { } fault) Report(Culprit(node, element), place, fault);
            return new FixedValue(text);
        }
        if (type.IsSubclassOf(typeof(Delegate))) return ReadCall(type, text, out problem, node) ?? Refuse();
        if (IsPart(type)) return ReadReference(type, text, out problem, node) ?? Refuse();
        if (ListValue.ItemOf(type) is { } itemType)
        {
            var items = new List<Value>();
            foreach (var item in text.Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries))
                if (ReadText(itemType, item, place, element, node) is { } value) items.Add(value);
            return new ListValue(type, itemType, [.. items]);
        }
        if (AuthoredText.IsResource(type) || !AuthoredText.CanParse(type)) return ReadResource(type, text, out problem) ?? Refuse();
        if (type == typeof(int) && Layers.FindFor(reading.Member, text) is { } layer) return new FixedValue(layer);
        if (AuthoredText.TryParse(type, text, out var plain, out problem)) return new FixedValue(plain);
        return Refuse();

        Value? Refuse()
        {
            Report(Culprit(node, element), place, problem);
            return null;
        }
    }

    Value? ReadResource(Type type, string path, out string problem)
    {
        problem = $"there is no {type.Name.ToLowerInvariant()} '{path}'";
        if (path == "") return new FixedValue(null);
        return resources.Load(path, type) is { } resource ? new FixedValue(resource) : null;
    }

    static Markup Culprit(NodePlan? node, Markup element) => node?.Markup ?? element;

    // ---- references: "@name", "@name/name", "@" for the root, "@name#2" for the second component of its kind there

    static bool IsPart(Type type) => type == typeof(Node) || type == typeof(UIRect) || type.IsAssignableTo(typeof(Component)) || (type.IsInterface && ListValue.ItemOf(type) is null);

    Value? ReadReference(Type type, string text, out string problem, NodePlan? from)
    {
        problem = "";
        if (text == "") return new FixedValue(null);
        if (text[0] != '@' || from is null)
        {
            problem = $"'{text}' is no {type.Name} of this template: write @ and the name of its node";
            return null;
        }
        var number = text.IndexOf('#');
        var name = number < 0 ? text[1..] : text[1..number];
        if (FindNode(name, from) is not { } target)
        {
            problem = $"there is no node '{name}'";
            return null;
        }
        if (type == typeof(Node)) return new NodeValue(target.Index);
        if (type == typeof(UIRect)) return new RectValue(target.Index);

        var count = number < 0 || !int.TryParse(text[(number + 1)..], out var nth) ? 1 : nth;
        for (var c = target.FirstComponent; c < target.FirstComponent + target.ComponentCount; c++)
            if (type.IsAssignableFrom(plan.Components[c].Type.Type) && --count == 0) return new ComponentValue(c);
        problem = $"'{name}' has no {type.Name}{(number < 0 ? "" : text[number..])}";
        return null;
    }

    /// The nearest node of this name: on or below the node that asks, then on or below each one above it.
    NodePlan? FindNode(string path, NodePlan from)
    {
        if (path == "") return plan.Nodes[0];
        var names = path.Split('/');
        for (var start = from; ; start = plan.Nodes[start.Parent])
        {
            var found = start;
            for (var i = 0; i < names.Length && found is not null; i++) found = FindNearest(names[i], found, i == 0);
            if (found is not null) return found;
            if (start.Parent < 0) return null;
        }
    }

    NodePlan? FindNearest(string name, NodePlan top, bool orTop)
    {
        NodePlan? nearest = null;
        var nearestDepth = int.MaxValue;
        for (var i = orTop ? top.Index : top.Index + 1; i < top.End; i++)
        {
            var node = plan.Nodes[i];
            if (node.Name != name && !node.Markup.FormerNames.Contains(name)) continue;
            var depth = 0;
            for (var above = node; above != top; above = plan.Nodes[above.Parent]) depth++;
            if (depth < nearestDepth) (nearest, nearestDepth) = (node, depth);
        }
        return nearest;
    }

    // ---- calls: "OnBtnYes", "OnTab(3)", "@panel.OnTab(3)"

    Value? ReadCall(Type eventType, string text, out string problem, NodePlan? from)
    {
        problem = "";
        if (text == "") return new FixedValue(null);
        var open = text.IndexOf('(');
        var name = open < 0 ? text : text[..open];
        string[]? words = open < 0 ? null : text[(open + 1)..].TrimEnd(')').Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);

        var top = from;
        var onlyThere = name.StartsWith('@');
        if (onlyThere && from is not null)
        {
            var dot = name.LastIndexOf('.');
            top = dot < 0 ? null : FindNode(name[1..dot], from);
            name = name[(dot + 1)..];
        }
        for (var node = top; node is not null; node = onlyThere || node.Parent < 0 ? null : plan.Nodes[node.Parent])
        {
            for (var c = node.FirstComponent; c < node.FirstComponent + node.ComponentCount; c++)
                if (FindCall(eventType, plan.Components[c].Type.Type, name, words, c) is { } call) return call;
        }
        problem = $"no component {(onlyThere ? "there" : "on this node or above")} has a method {text} for this event";
        return null;
    }

    static CallValue? FindCall(Type eventType, Type? type, string name, string[]? words, int component)
    {
        var invoke = eventType.GetMethod("Invoke")!;
        var given = invoke.GetParameters();
        for (; type is not null && type != typeof(Component); type = type.BaseType)
        {
            foreach (var method in type.GetMethods(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly))
            {
                if (method.Name != name || method.IsGenericMethodDefinition) continue;
                var taken = method.GetParameters();
                if (words is null && Fits(method, taken, invoke, given)) return new(eventType, method, component, null);
                if (invoke.ReturnType != typeof(void) || given.Length > 2 || taken.Length != (words?.Length ?? 0)) continue;
                var arguments = new object?[taken.Length];
                var fits = true;
                for (var i = 0; i < arguments.Length && fits; i++)
                    fits = taken[i].ParameterType == typeof(string) ? (arguments[i] = words![i]) is not null : AuthoredText.TryParse(taken[i].ParameterType, words![i], out arguments[i], out _);
                if (fits) return new(eventType, method, component, arguments);
            }
        }
        return null;
    }

    static bool Fits(MethodInfo method, ParameterInfo[] taken, MethodInfo invoke, ParameterInfo[] given)
    {
        if (taken.Length != given.Length || !invoke.ReturnType.IsAssignableFrom(method.ReturnType)) return false;
        for (var i = 0; i < taken.Length; i++)
        {
            var (wants, gets) = (taken[i].ParameterType, given[i].ParameterType);
            if (wants != gets && (gets.IsValueType || !wants.IsAssignableFrom(gets))) return false;
        }
        return true;
    }
}
