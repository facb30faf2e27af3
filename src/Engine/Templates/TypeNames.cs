using System.Reflection;
using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>Finds the types that authored files name, in this assembly and in all loaded ones that use it.</summary>
static class TypeNames
{
    sealed record Registry(int Assemblies, ILookup<string, Type> Types);

    static volatile Registry _registry = new(0, Enumerable.Empty<Type>().ToLookup(static t => t.Name));

    /// <summary>Returns the type of this name that is a `kind`, or null. "Merge.Board" tells apart types that are both called `Board`.</summary>
    internal static Type? Find(string name, Type kind, out string problem)
    {
        var found = Search(name, kind);
        if (found.Count == 0 && AppDomain.CurrentDomain.GetAssemblies() is var loaded && loaded.Length != _registry.Assemblies)
        {
            _registry = Build(loaded);
            found = Search(name, kind);
        }
        problem = found.Count switch
        {
            0 => $"there is no {(kind == typeof(Component) ? "component" : kind == typeof(object) ? "type" : kind.Name)} '{name}'",
            1 => "",
            _ => $"'{name}' may be {string.Join(" or ", found.Select(static t => t.FullName))}: write more of its name",
        };
        return found.Count == 1 ? found[0] : null;
    }

    static List<Type> Search(string name, Type kind)
    {
        var found = new List<Type>();
        foreach (var type in _registry.Types[name[(name.LastIndexOf('.') + 1)..]])
            if (kind.IsAssignableFrom(type) && $".{type.FullName!.Replace('+', '.')}".EndsWith($".{name}")) found.Add(type);
        return found;
    }

    static Registry Build(Assembly[] loaded)
    {
        var engine = typeof(TypeNames).Assembly;
        var types = loaded
            .Where(assembly => assembly == engine
            || (!assembly.IsDynamic && assembly.GetReferencedAssemblies().Any(used => used.Name == engine.GetName().Name)))
            .SelectMany(static assembly => assembly.GetTypes())
            .Where(static type => !type.IsAbstract && !type.IsGenericTypeDefinition && !type.IsDefined(typeof(CompilerGeneratedAttribute), false));
        return new(loaded.Length, types.ToLookup(static type => type.Name));
    }
}
