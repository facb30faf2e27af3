using System.Reflection;
using System.Reflection.Emit;

namespace Fernwick;

/// <summary>Returns the address of a field in memory. `record`: address of a struct, or of the reference to an object.</summary>
delegate ref byte FieldPlace(ref byte record, int field);

/// <summary>The fields of a class or struct for which `takesPart` is true, those of its base class first. `PlaceOf` finds them in memory, by a
/// function that is generated at run time, one for each type.</summary>
sealed class RecordLayout
{
    public FieldInfo[] Fields { get; }
    public FieldPlace PlaceOf { get; }

    public RecordLayout(Type type, Func<FieldInfo, bool> takesPart)
    {
        var found = new List<FieldInfo>();
        for (var part = type; part is not null; part = part.BaseType)
        {
            found.InsertRange(0,
                part.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly).Where(takesPart));
        }
        Fields = [.. found];
        PlaceOf = CompilePlaces(type);
    }

    FieldPlace CompilePlaces(Type type)
    {
        var method = new DynamicMethod("PlaceOf", typeof(byte).MakeByRefType(), [typeof(byte).MakeByRefType(), typeof(int)], type, true);
        var code = method.GetILGenerator();
        var labels = Fields.Select(_ => code.DefineLabel()).ToArray();
        code.Emit(OpCodes.Ldarg_1);
        code.Emit(OpCodes.Switch, labels);
        code.ThrowException(typeof(IndexOutOfRangeException));
        for (var i = 0; i < labels.Length; i++)
        {
            code.MarkLabel(labels[i]);
            code.Emit(OpCodes.Ldarg_0);
            if (!type.IsValueType) code.Emit(OpCodes.Ldind_Ref);
            code.Emit(OpCodes.Ldflda, Fields[i]);
            code.Emit(OpCodes.Ret);
        }
        return method.CreateDelegate<FieldPlace>();
    }
}
