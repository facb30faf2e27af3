using System.Reflection;
using System.Reflection.Emit;

namespace Fernwick;

/// Answers where in a record a field lies. A record is handed over by its own place: that of a struct, or that of a reference.
delegate ref byte FieldPlace(ref byte record, int field);

/// The fields of a class or struct that take part in something, those of its base first. What reads, writes, copies or compares records reaches them
/// through PlaceOf: it is the only code that is made at run time, one function for each type.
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
