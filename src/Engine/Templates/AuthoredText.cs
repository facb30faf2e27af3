using System.Collections.Concurrent;
using System.Globalization;
using System.Reflection;

namespace Engine;

/// <summary>Turns the text of an attribute into a value that never changes, by the static `Parse(string)` of its type. A small struct without that
/// method takes the words as the arguments of its constructor.</summary>
static class AuthoredText
{
    const BindingFlags Static = BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    static readonly ConcurrentDictionary<Type, Func<string, object>?> _parsers = new(), _getters = new(), _finders = new();

    /// <summary>True if authors write values of this type by their names: the type then has a static `Get(string)` and `Exists(string)`.</summary>
    internal static bool IsResource(Type type) => _getters.GetOrAdd(type, static t => Method(t, "Get", t)) is not null;

    internal static object GetResource(Type type, string name) => _getters[type]!(name);
    internal static bool Exists(Type type, string name) =>
        _finders.GetOrAdd(type, static t => Method(t, "Exists", typeof(bool)))?.Invoke(name) is true;

    /// <summary>True if a text can hold the whole value. Other records are written as an element, or named by the path of their file.</summary>
    internal static bool CanParse(Type type) => type.IsValueType || ParserOf(type) is not null;

    internal static bool TryParse(Type type, string text, out object? value, out string problem)
    {
        (value, problem) = (null, "");
        if (Nullable.GetUnderlyingType(type) is { } inner) return text == "" || TryParse(inner, text, out value, out problem);
        if (type.IsEnum) return TryParseNames(type, text, out value, out problem);
        try
        {
            if (type == typeof(string)) value = text;
            else if (type.IsPrimitive || type == typeof(decimal)) value = Convert.ChangeType(text, type, CultureInfo.InvariantCulture);
            else if (ParserOf(type) is { } parse) value = parse(text);
            else value = Construct(type, text);
        }
        catch (Exception e) when (e is FormatException or OverflowException or ArgumentException)
        {
            value = null;
        }
        if (value is null) problem = $"'{text}' is no {NameOf(type)}";
        return value is not null;
    }

    static string NameOf(Type type) => Type.GetTypeCode(type) switch
    {
        TypeCode.Boolean => "'true' or 'false'",
        TypeCode.Single or TypeCode.Double or TypeCode.Decimal => "number",
        TypeCode.Object => type.Name,
        _ => "whole number",
    };

    /// <summary>Reads the name of an enum's value, "Red", or several for flags, "Red Green".</summary>
    static bool TryParseNames(Type type, string text, out object? value, out string problem)
    {
        problem = "";
        if (Enum.TryParse(type, text.Replace(' ', ','), true, out value)) return true;
        problem = $"'{text}' is no {type.Name}: it has {string.Join(", ", Enum.GetNames(type))}";
        return false;
    }

    static object? Construct(Type type, string text)
    {
        var words = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        foreach (var constructor in type.GetConstructors())
        {
            var parameters = constructor.GetParameters();
            if (parameters.Length != words.Length || words.Length == 0) continue;
            var arguments = new object?[words.Length];
            var fits = true;
            for (var i = 0; i < words.Length && fits; i++) fits = TryParse(parameters[i].ParameterType, words[i], out arguments[i], out _);
            if (fits) return constructor.Invoke(arguments);
        }
        return null;
    }

    static Func<string, object>? ParserOf(Type type) => type.IsPrimitive ? null : _parsers.GetOrAdd(type, static t => Method(t, "Parse", t));

    static Func<string, object>? Method(Type type, string name, Type result)
    {
        var method = type.GetMethod(name, Static, [typeof(string)]);
        return method is null || method.ReturnType != result
            ? null : text => method.Invoke(null, BindingFlags.DoNotWrapExceptions, null, [text], null)!;
    }
}
