using System.Reflection;

namespace Engine;

/// <summary>The value that an authored text or element stands for. Objects that can change are created anew for each copy.</summary>
abstract class Value
{
    /// <summary>Returns the value for one copy of the template.</summary>
    internal abstract object? For(in TemplateCopy copy);

    /// <summary>True if all copies may have the same object: nothing in it can change or belongs to one copy only.</summary>
    internal virtual bool IsShared => false;
}

sealed class FixedValue(object? value) : Value
{
    internal object? Value => value;
    internal override bool IsShared => true;
    internal override object? For(in TemplateCopy copy) => value;
}

sealed class NodeValue(int node) : Value
{
    internal override object? For(in TemplateCopy copy) => copy.Nodes[node];
}

sealed class RectValue(int node) : Value
{
    internal override object? For(in TemplateCopy copy) => copy.Nodes[node]?.Rect;
}

sealed class ComponentValue(int component) : Value
{
    internal override object? For(in TemplateCopy copy) => copy.Components[component];
}

sealed class RecordValue(Members type, Setting[] settings) : Value
{
    internal override object? For(in TemplateCopy copy)
    {
        var record = type.Create();
        foreach (var setting in settings) setting.Apply(record, copy);
        return record;
    }

    internal override bool IsShared => type.AreInitOnly && Array.TrueForAll(settings, static setting => setting.Value.IsShared);
}

sealed class ListValue(Type listType, Type itemType, Value[] items) : Value
{
    internal override object? For(in TemplateCopy copy)
    {
        var array = Array.CreateInstance(itemType, items.Length);
        for (var i = 0; i < items.Length; i++) array.SetValue(items[i].For(copy), i);
        return listType.IsAssignableFrom(array.GetType()) ? array : Activator.CreateInstance(listType, array);
    }

    /// <summary>Called only for lists inside a record without setters: all copies of a template share such a record, and its lists with it.</summary>
    internal override bool IsShared => Array.TrueForAll(items, static item => item.IsShared);

    /// <summary>Returns the type of the items if this is a list that can be authored, or null.</summary>
    internal static Type? ItemOf(Type type)
    {
        if (type.IsArray) return type.GetArrayRank() == 1 ? type.GetElementType() : null;
        if (!type.IsGenericType) return null;
        var item = type.GetGenericArguments()[0];
        return type.IsAssignableFrom(typeof(List<>).MakeGenericType(item)) ? item : null;
    }
}

/// <summary>A method that an event calls, with the event's own arguments or with those that the template names.</summary>
sealed class CallValue(Type eventType, MethodInfo method, int component, object?[]? arguments) : Value
{
    internal override object? For(in TemplateCopy copy)
    {
        if (copy.Components[component] is not { } target) return null;
        return arguments is null ? method.CreateDelegate(eventType, target) : Call.Create(eventType, new(target, method, arguments));
    }

    sealed class Call(Component target, MethodInfo method, object?[] arguments)
    {
        void Run() => method.Invoke(target, BindingFlags.DoNotWrapExceptions, null, arguments, null);
        void Run<A>(A _) => Run();
        void Run<A, B>(A _, B __) => Run();

        internal static Delegate Create(Type eventType, Call call)
        {
            var given = eventType.GetMethod("Invoke")!.GetParameters().Select(static p => p.ParameterType).ToArray();
            var run = typeof(Call).GetMethods(BindingFlags.Instance | BindingFlags.NonPublic)
                .First(m => m.Name == nameof(Run) && m.GetParameters().Length == given.Length);
            return (given.Length == 0 ? run : run.MakeGenericMethod(given)).CreateDelegate(eventType, call);
        }
    }
}
