using System.Collections.Concurrent;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>A field or property that authored files may set.</summary>
sealed class Member(MemberInfo info, Type type)
{
    readonly MethodInvoker? _setter = info is PropertyInfo property ? MethodInvoker.Create(property.SetMethod!) : null;

    internal MemberInfo Info => info;
    internal Type Type => type;
    internal bool IsPublic => info is FieldInfo { IsPublic: true } or PropertyInfo { SetMethod.IsPublic: true };
    internal bool IsInitOnly =>
        (info as PropertyInfo)?.SetMethod!.ReturnParameter.GetRequiredCustomModifiers().Contains(typeof(IsExternalInit)) ?? false;

    internal void Set(object target, object? value)
    {
        if (_setter is not null) _setter.Invoke(target, value);
        else ((FieldInfo)info).SetValue(target, value);
    }

    internal object? Get(object target) => info is FieldInfo field ? field.GetValue(target) : ((PropertyInfo)info).GetValue(target);
}

/// <summary>The members of a type that authored files may set: its settable properties and its fields, private ones too,
/// by the names that authors write.</summary>
sealed class Members
{
    const BindingFlags Own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    static readonly ConcurrentDictionary<Type, Members> _known = new();

    readonly Dictionary<string, Member> _members = [];

    Members(Type type)
    {
        Type = type;
        for (var level = type; level is not null && level != typeof(object) && level != typeof(Component); level = level.BaseType)
        {
            foreach (var property in level.GetProperties(Own))
                if (property.SetMethod is not null && property.GetIndexParameters().Length == 0)
                    _members.TryAdd(Key(property.Name), new(property, property.PropertyType));
            foreach (var field in level.GetFields(Own)) _members.TryAdd(Key(field.Name), new(field, field.FieldType));
        }
        if (type.IsSubclassOf(typeof(Component)))
            _members.TryAdd(Key(nameof(Component.Enabled)), new(typeof(Component).GetProperty(nameof(Component.Enabled))!, typeof(bool)));
        AreInitOnly = _members.Values.All(static member => member.IsInitOnly);
    }

    internal static Members Of(Type type) => _known.GetOrAdd(type, static t => new(t));

    internal Type Type { get; }

    /// <summary>True if all members are { get; init; }: then a record never changes once it is made.</summary>
    internal bool AreInitOnly { get; }
    internal IEnumerable<Member> All => _members.Values;
    internal Member? Find(string name) => _members.GetValueOrDefault(Key(name));
    internal object Create() => Activator.CreateInstance(Type, true)!;

    internal static bool CanCreate(Type type) =>
        type.IsValueType
            || (!type.IsAbstract && type.GetConstructor(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic, []) is not null);

    /// <summary>True if both names mean the same member, like "_bgmID", "bgmID" and "BgmID".</summary>
    internal static bool AreSame(string a, string b) => Key(a) == Key(b);

    static string Key(string name)
    {
        // The field of a property without a setter is called "<Name>k__BackingField".
        if (name[0] == '<') name = name[1..name.IndexOf('>')];
        var start = name[0] == '_' && name.Length > 1 ? 1 : 0;
        return char.ToLowerInvariant(name[start]) + name[(start + 1)..];
    }
}
