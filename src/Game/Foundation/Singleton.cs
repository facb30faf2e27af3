using System.Diagnostics.CodeAnalysis;

namespace Fernwick;

/// A plain object of which a world has one. The last one created is I.
public abstract class Singleton<T> where T : Singleton<T>
{
    /// Null until one was created, in spite of its type. Code that may run earlier asks "I is null".
    [AllowNull] public static T I { get => World.Current.Find<T>()!; set => World.Current.Set(value); }

    protected Singleton() => I = (T)this;
}
