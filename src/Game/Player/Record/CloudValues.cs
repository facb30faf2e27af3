using System.Globalization;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Fernwick;

/// <summary>A number, a flag, a text or an enumeration.</summary>
sealed class CloudValue<T> : CloudType
{
    static readonly Type _stored = typeof(T).IsEnum ? typeof(int) : typeof(T);

    public override bool IsPlain => true;

    public override object? Write(ref byte place) => Unsafe.As<byte, T>(ref place);

    /// <summary>The cloud knows only long and double numbers.</summary>
    public override void Read(ref byte place, object? value)
    {
        if (value is not T known)
        {
            var number = value is null ? null : Convert.ChangeType(value, _stored, CultureInfo.InvariantCulture);
            known = number is null ? default! : typeof(T).IsEnum ? (T)Enum.ToObject(typeof(T), number) : (T)number;
        }
        Unsafe.As<byte, T>(ref place) = known;
    }

    public override void Copy(ref byte from, ref byte to) => Unsafe.As<byte, T>(ref to) = Unsafe.As<byte, T>(ref from);
}

abstract class CloudItems<TItems, T> : CloudType where TItems : class
{
    readonly CloudType _item = Of(typeof(T));

    protected abstract Span<T> Items(TItems list);

    /// <summary>Creates a list with this many empty items.</summary>
    protected abstract TItems Make(int count);

    public override object? Write(ref byte place)
    {
        if (Reference(ref place) is not { } list) return null;
        var items = Items(Unsafe.As<TItems>(list));
        var written = new List<object?>(items.Length);
        foreach (ref var value in items) written.Add(_item.Write(ref Place(ref value)));
        return written;
    }

    public override void Read(ref byte place, object? value)
    {
        Reference(ref place) = null;
        if (value is not List<object?> written) return;
        var list = Make(written.Count);
        var items = Items(list);
        for (var i = 0; i < items.Length; i++) _item.Read(ref Place(ref items[i]), written[i]);
        Reference(ref place) = list;
    }

    public override void Copy(ref byte from, ref byte to)
    {
        if (Reference(ref from) is not { } list)
        {
            Reference(ref to) = null;
            return;
        }
        var items = Items(Unsafe.As<TItems>(list));
        var copy = Make(items.Length);
        var copies = Items(copy);
        if (_item.IsPlain) items.CopyTo(copies);
        else for (var i = 0; i < items.Length; i++) _item.Copy(ref Place(ref items[i]), ref Place(ref copies[i]));
        Reference(ref to) = copy;
    }

    static ref byte Place(ref T value) => ref Unsafe.As<T, byte>(ref value);
}

sealed class CloudList<T> : CloudItems<List<T>, T>
{
    protected override Span<T> Items(List<T> list) => CollectionsMarshal.AsSpan(list);

    protected override List<T> Make(int count)
    {
        var list = new List<T>(count);
        CollectionsMarshal.SetCount(list, count);
        return list;
    }
}

sealed class CloudArray<T> : CloudItems<T[], T>
{
    protected override Span<T> Items(T[] list) => list;
    protected override T[] Make(int count) => new T[count];
}
