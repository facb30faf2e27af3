using System.Collections.Concurrent;
using System.Diagnostics.CodeAnalysis;
using System.Linq.Expressions;
using System.Reflection;

namespace Engine;

/// <summary>A property that tweens and clips can change. Written as one of the names below, or as a component and its number, point,
/// colour or flag, such as "Image.FillAmount".</summary>
public sealed class MotionProperty
{
    public static readonly MotionProperty
        Position = Of("Position", static node => node.Position, static (node, value) => node.Position = value),
        X = Of("X", static node => node.Position.X, static (node, value) => node.Position = node.Position with { X = value }),
        Y = Of("Y", static node => node.Position.Y, static (node, value) => node.Position = node.Position with { Y = value }),
        WorldPosition = Of("WorldPosition", static node => node.WorldPosition, static (node, value) => node.WorldPosition = value),
        AnchoredPosition = Of("AnchoredPosition",
            static node => node.Rect!.AnchoredPosition, static (node, value) => node.Rect!.AnchoredPosition = value, WithRect),
        Size = Of("Size", static node => node.Rect!.Size, static (node, value) => node.Rect!.Size = value, WithRect),
        Scale = Of("Scale", static node => node.Scale, static (node, value) => node.Scale = value),
        Rotation = Of("Rotation", static node => node.Rotation, static (node, value) => node.Rotation = value),
        Active = new("Active", static node => node,
            static node => (MotionValue)((Node)node).Active, static (node, value) => ((Node)node).Active = (bool)value, isSwitch: true),
        Color = Of<Drawable>("Color",
            static drawable => drawable.Color, static (drawable, value) => drawable.Color = value, static node => node.Get<Drawable>()),

        // The alpha of the node's group if it has one, else that of its drawable.
        Alpha = Of<Component>("Alpha",
            static part => part is Group group ? group.Alpha : ((Drawable)part).Alpha,
            static (part, value) =>
            {
                if (part is Group group) group.Alpha = value;
                else ((Drawable)part).Alpha = value;
            },
            static node => (Component?)node.Get<Group>() ?? node.Get<Drawable>());

    static readonly Dictionary<string, MotionProperty> _ofNodes =
        new[] { Position, X, Y, WorldPosition, AnchoredPosition, Size, Scale, Rotation, Active, Color, Alpha }
            .ToDictionary(static property => property._name, StringComparer.OrdinalIgnoreCase);
    static readonly ConcurrentDictionary<string, MotionProperty> _ofComponents = new();

    readonly string _name;
    readonly Func<Node, object?> _find;
    readonly Func<object, MotionValue> _read;
    readonly Action<object, MotionValue> _write;

    MotionProperty(string name, Func<Node, object?> find, Func<object, MotionValue> read, Action<object, MotionValue> write, bool isSwitch = false) =>
        (_name, _find, _read, _write, IsSwitch) = (name, find, read, write, isSwitch);

    static MotionProperty Of(string name, Func<Node, MotionValue> read, Action<Node, MotionValue> write, Func<Node, Node?>? find = null) =>
        Of<Node>(name, read, write, find ?? (static node => node));

    static MotionProperty Of<T>(string name, Func<T, MotionValue> read, Action<T, MotionValue> write, Func<Node, T?> find) where T : class =>
        new(name, find, target => read((T)target), (target, value) => write((T)target, value));

    static Node? WithRect(Node node) => node.Rect is null ? null : node;

    /// <summary>True if the property is only on or off, so that it can't change gradually.</summary>
    internal bool IsSwitch { get; }

    /// <summary>Returns the part of the node that has this property, or null.</summary>
    internal object? FindOn(Node node) => _find(node);
    internal MotionValue Read(object target) => _read(target);
    internal void Write(object target, MotionValue value) => _write(target, value);

    public override string ToString() => _name;

    public static MotionProperty Parse(string text) =>
        TryParse(text, out var property) ? property : throw new FormatException($"Nothing that moves is called '{text}'.");

    public static bool TryParse([NotNullWhen(true)] string? text, [NotNullWhen(true)] out MotionProperty? property)
    {
        property = null;
        if (text is null) return false;
        if (_ofNodes.TryGetValue(text, out property) || _ofComponents.TryGetValue(text, out property)) return true;
        if (OfComponent(text) is not { } found) return false;
        property = _ofComponents.GetOrAdd(text, found);
        return true;
    }

    static MotionProperty? OfComponent(string text)
    {
        var dot = text.LastIndexOf('.');
        if (dot < 0 || TypeNames.Find(text[..dot], typeof(Component), out _) is not { } type) return null;
        const BindingFlags Public = BindingFlags.Instance | BindingFlags.Public | BindingFlags.IgnoreCase;
        var member = text[(dot + 1)..];
        if (type.GetProperty(member, Public) is null && type.GetField(member, Public) is null) return null;

        var target = Expression.Parameter(typeof(object));
        var value = Expression.Parameter(typeof(MotionValue));
        var field = Expression.PropertyOrField(Expression.Convert(target, type), member);
        try
        {
            var read = Expression.Lambda<Func<object, MotionValue>>(Expression.Convert(field, typeof(MotionValue)), target).Compile();
            var write = Expression.Lambda<Action<object, MotionValue>>(Expression.Assign(field, Expression.Convert(value, field.Type)), target, value)
                .Compile();
            return new(text, node => Array.Find(node.Components.ToArray(), type.IsInstanceOfType), read, write, field.Type == typeof(bool));
        }
        catch (Exception e) when (e is InvalidOperationException or ArgumentException)
        {
            // A text, a list or a read-only member can't move.
            return null;
        }
    }
}
