using System.Collections.Concurrent;
using System.Reflection;

namespace Engine;

/// <summary>Tells the listener the text of a clip's event, and calls a method if the text is a call.</summary>
static class EventCall
{
    const BindingFlags Own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;

    static readonly ConcurrentDictionary<(Type, string), MethodInvoker?> _methods = new();

    internal static void Run(Node from, string text, Action<string>? listener)
    {
        try
        {
            listener?.Invoke(text);
            if (text.EndsWith(')')) Call(from, text);
        }
        catch (Exception e)
        {
            Log.Error("Clip", $"The event '{text}' of '{from.Path}' ended with an error.", e);
        }
    }

    static void Call(Node from, string text)
    {
        var open = text.IndexOf('(');
        var argument = text[(open + 1)..^1];
        for (var node = from; node is not null; node = node.Parent)
        {
            foreach (var component in node.Components)
            {
                if (_methods.GetOrAdd((component.GetType(), text), static key => FindMethod(key.Item1, key.Item2)) is not { } method) continue;
                if (argument == "") method.Invoke(component);
                else method.Invoke(component, argument);
                return;
            }
        }
        Log.Warning("Clip", $"No component on or above '{from.Path}' has a method {text}.");
    }

    static MethodInvoker? FindMethod(Type type, string text)
    {
        var name = text[..text.IndexOf('(')];
        return type.GetMethod(name, Own, text.EndsWith("()") ? [] : [typeof(string)]) is { } method ? MethodInvoker.Create(method) : null;
    }
}
