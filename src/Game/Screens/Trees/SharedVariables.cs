using System.Globalization;

namespace Fernwick;

/// <summary>A parameter of a step: a value, or a variable of the tree, written as "$name".</summary>
public abstract class ASharedVariable<T>(T value, string name)
{
    public virtual T Get(BehaviorTree tree) => name == "" ? value : tree.GetVariable<T>(name) ?? value;

    public void Set(BehaviorTree tree, T newValue)
    {
        if (name == "") throw new InvalidOperationException("Only a variable can be set: write \"$name\".");
        tree.SetVariable(name, newValue);
    }

    /// <summary>Returns the name of the variable, or an empty text for a plain value.</summary>
    protected static string NameIn(string text) => text.StartsWith('$') ? text[1..] : "";
}

public sealed class SharedText(string value, string name = "") : ASharedVariable<string>(value, name)
{
    public static SharedText Parse(string text) => new(NameIn(text) == "" ? text : "", NameIn(text));
}

/// <summary>A number, a bool or an enum, such as a popup or a direction.</summary>
public sealed class SharedValue<T>(T value, string name = "") : ASharedVariable<T>(value, name) where T : struct
{
    public static implicit operator SharedValue<T>(T value) => new(value);

    public static SharedValue<T> Parse(string text) => NameIn(text) is { Length: > 0 } name ? new(default, name) : new(Read(text));

    static T Read(string text) => typeof(T).IsEnum ? Enum.Parse<T>(text, true) : (T)Convert.ChangeType(text, typeof(T), CultureInfo.InvariantCulture);
}

/// <summary>An object that one step has found for others: a node, a list of nodes, a camera or a canvas.</summary>
public sealed class SharedObject<T>(string name) : ASharedVariable<T?>(null, name) where T : class
{
    public static SharedObject<T> Parse(string text) => NameIn(text) is { Length: > 0 } name ? new(name) : throw new FormatException(text);
}

public sealed class SharedIntList(List<int> value, string name = "") : ASharedVariable<List<int>>(value, name)
{
    public static SharedIntList Parse(string text) =>
        NameIn(text) is { Length: > 0 } name ? new([], name) : new([.. text.Split(',').Select(int.Parse)]);
}

public sealed class SharedVector(Vector2 value, string name = "") : ASharedVariable<Vector2>(value, name)
{
    public static SharedVector Parse(string text) =>
        NameIn(text) is { Length: > 0 } name ? new(default, name) : new(SharedCoord.Read(text, float.Parse, static (x, y) => new Vector2(x, y)));
}

public sealed class SharedCoord(Coord value, string name = "") : ASharedVariable<Coord>(value, name)
{
    public static SharedCoord Parse(string text) => NameIn(text) is { Length: > 0 } name ? new(Coord.none, name) : new(Read(text));

    internal static Coord Read(string text) => Read(text, int.Parse, static (x, y) => new Coord(x, y));

    internal static T Read<N, T>(string text, Func<string, IFormatProvider, N> parse, Func<N, N, T> make)
    {
        var numbers = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        if (numbers.Length != 2) throw new FormatException(text);
        return make(parse(numbers[0], CultureInfo.InvariantCulture), parse(numbers[1], CultureInfo.InvariantCulture));
    }
}

/// <summary>A list of cells, such as "2 5, 3 5", or of variables with one or more cells each: "$Bomb, $Cracker".</summary>
public sealed class SharedCoordList(List<Coord> value, string name = "") : ASharedVariable<List<Coord>>(value, name)
{
    readonly string[] _names = name.Split(", $");

    public static SharedCoordList Parse(string text) =>
        NameIn(text) is { Length: > 0 } name ? new([], name) : new([.. text.Split(',').Select(SharedCoord.Read)]);

    public override List<Coord> Get(BehaviorTree tree) =>
        _names is [var name] && tree.GetVariable<object>(name) is not Coord ? base.Get(tree) : [.. _names.SelectMany(one => CellsOf(tree, one))];

    static List<Coord> CellsOf(BehaviorTree tree, string name) =>
        tree.GetVariable<object>(name) is Coord single ? [single] : tree.GetVariable<List<Coord>>(name) ?? [];
}

/// <summary>A visible node: one with this tag or, if there is none, one with this name on the top popup.</summary>
public sealed class SharedTaggedTransform(string value, string name = "") : ASharedVariable<string>(value, name)
{
    public static SharedTaggedTransform Parse(string text) => new(NameIn(text) == "" ? text : "", NameIn(text));

    public Node? GetTransform(BehaviorTree tree)
    {
        if (Get(tree) is not { Length: > 0 } tag) return null;
        if (tree.World.FindTag(tag) is { } tagged) return tagged;
        return (Screens.Top as PopupData)?.Popup?.Node.Find(tag) is { IsActive: true } named ? named : null;
    }

    public List<Node> GetGameObjects(BehaviorTree tree) =>
        Get(tree) is { Length: > 0 } tag && tree.World.FindAllWithTag(tag) is { Count: > 0 } tagged ? tagged
            : GetTransform(tree) is { } named ? [named] : [];

    /// <summary>Returns the node, or logs an error if it is missing.</summary>
    public Node? Require(BehaviorTree tree)
    {
        var found = GetTransform(tree);
        if (found is null) Log.Error("Tutorial", $"{tree.Node.Name}: Not found tagged transform. Tag : {Get(tree)}");
        return found;
    }
}
