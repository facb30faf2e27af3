using System.Reflection;

namespace Engine;

sealed partial class TemplateReader
{
    // ---- references: "@name", "@name/name", "@" for the root, "@name#2" for the second component of its kind there

    static bool IsPart(Type type) =>
        type == typeof(Node) || type == typeof(UIRect) || type.IsAssignableTo(typeof(Component))
            || (type.IsInterface && ListValue.ItemOf(type) is null);

    Value? ReadReference(Type type, string text, Place place)
    {
        if (text[0] != '@' || _currentNode is null)
            return Refuse(place, $"'{text}' is no {type.Name} of this template: write @ and the name of its node");
        var number = text.IndexOf('#');
        var name = number < 0 ? text[1..] : text[1..number];
        if (FindNode(name, _currentNode) is not { } target) return Refuse(place, $"there is no node '{name}'");
        if (type == typeof(Node)) return new NodeValue(target.Index);
        if (type == typeof(UIRect)) return new RectValue(target.Index);

        var count = number < 0 || !int.TryParse(text[(number + 1)..], out var nth) ? 1 : nth;
        for (var c = target.FirstComponent; c < target.EndComponent; c++)
            if (type.IsAssignableFrom(_plan.Components[c].Type.Type) && --count == 0) return new ComponentValue(c);
        return Refuse(place, $"'{name}' has no {type.Name}{(number < 0 ? "" : text[number..])}");
    }

    /// <summary>Returns the nearest node with this name or path, or null:
    /// on or below the node that asks, then on or below each one above it.</summary>
    NodePlan? FindNode(string path, NodePlan from)
    {
        if (path == "") return _plan.Nodes[0];
        var names = path.Split('/');
        for (var start = from; ; start = _plan.Nodes[start.Parent])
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
            var node = _plan.Nodes[i];
            if (node.Name != name && !_nodes[i].FormerNames.Contains(name)) continue;
            var depth = 0;
            for (var above = node; above != top; above = _plan.Nodes[above.Parent]) depth++;
            if (depth < nearestDepth) (nearest, nearestDepth) = (node, depth);
        }
        return nearest;
    }

    // ---- calls: "OnBtnYes", "OnTab(3)", "@panel.OnTab(3)"

    const BindingFlags OwnMethods = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    Value? ReadCall(Type eventType, string text, Place place)
    {
        var open = text.IndexOf('(');
        var name = open < 0 ? text : text[..open];
        string[]? words = open < 0
            ? null : text[(open + 1)..].TrimEnd(')').Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);

        var top = _currentNode;
        var onlyThere = name.StartsWith('@');
        if (onlyThere && _currentNode is not null)
        {
            var dot = name.LastIndexOf('.');
            top = dot < 0 ? null : FindNode(name[1..dot], _currentNode);
            name = name[(dot + 1)..];
        }
        for (var node = top; node is not null; node = onlyThere || node.Parent < 0 ? null : _plan.Nodes[node.Parent])
        {
            for (var c = node.FirstComponent; c < node.EndComponent; c++)
                if (FindCall(eventType, _plan.Components[c].Type.Type, name, words, c) is { } call) return call;
        }
        return Refuse(place, $"no component {(onlyThere ? "there" : "on this node or above")} has a method {text} for this event");
    }

    static CallValue? FindCall(Type eventType, Type? type, string name, string[]? words, int component)
    {
        var invoke = eventType.GetMethod("Invoke")!;
        var given = invoke.GetParameters();
        for (; type is not null && type != typeof(Component); type = type.BaseType)
        {
            // Ask for one name only: the runtime keeps every member that it has ever listed.
            foreach (MethodInfo method in type.GetMember(name, MemberTypes.Method, OwnMethods))
            {
                if (method.IsGenericMethodDefinition) continue;
                var taken = method.GetParameters();
                if (words is null && Fits(method, taken, invoke, given)) return new(eventType, method, component, null);
                if (invoke.ReturnType == typeof(void) && given.Length <= 2 && ArgumentsFor(taken, words ?? []) is { } arguments)
                    return new(eventType, method, component, arguments);
            }
        }
        return null;
    }

    /// <summary>Turns the words into arguments for the method. Null if it can't be called with them.</summary>
    static object?[]? ArgumentsFor(ParameterInfo[] taken, string[] words)
    {
        if (words.Length > taken.Length) return null;
        var arguments = new object?[taken.Length];
        for (var i = 0; i < taken.Length; i++)
        {
            if (i < words.Length && AuthoredText.TryParse(taken[i].ParameterType, words[i], out arguments[i], out _)) continue;
            if (i < words.Length || !taken[i].HasDefaultValue) return null;
            arguments[i] = taken[i].DefaultValue;
        }
        return arguments;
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
