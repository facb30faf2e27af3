using System.Collections;
using System.Reflection;
using Fernwick;

namespace Game.Tests;

/// <summary>Makes records of players who own much of everything: about 100 KB of JSON. Numbers are random but could be real, times lie
/// before Now, and no key stands twice in a list.</summary>
static class RichRecord
{
    public static readonly DateTime Now = new(2026, 3, 14, 12, 0, 0, DateTimeKind.Utc);

    const int ListLength = 16;

    /// <summary>`gaps`: true to leave out or empty some lists, texts and records.</summary>
    public static PlayerRecord Make(int seed = 1, bool gaps = false)
    {
        var record = (PlayerRecord)new Maker(new(seed), gaps).Record(typeof(PlayerRecord));
        if (gaps) return record;
        (record.levelGroupID, record.level, record.useReleaseLevel) = (1, 120, true);
        (record.userID, record.nextMissionUID, record.lastFutureTicks) = ("guest2", 1000, Now.Ticks);
        return record;
    }

    sealed class Maker(Random random, bool gaps)
    {
        public object Record(Type type, int index = -1)
        {
            var record = Activator.CreateInstance(type)!;
            foreach (var field in type.GetFields(BindingFlags.Instance | BindingFlags.Public))
                field.SetValue(record, Value(field.FieldType, field.Name, index));
            return record;
        }

        object? Value(Type type, string name, int index)
        {
            if (gaps && !type.IsValueType && random.Next(6) == 0) return null;
            if (type.IsEnum) return Enumeration(type, index);
            if (type == typeof(bool)) return random.Next(2) == 0;
            if (type == typeof(int)) return index >= 0 && name is "ID" or "id" or "levelCategoryID" or "episodeID" ? index + 1 : random.Next(1, 500);
            if (type == typeof(uint)) return index >= 0 && name == "UID" ? (uint)index + 1 : (uint)random.Next(1, 500);
            if (type == typeof(long)) return Now.Ticks - random.NextInt64(TimeSpan.TicksPerDay * 30);
            if (type == typeof(float)) return random.NextSingle() * 100;
            if (type == typeof(string)) return Text(name);
            return type.IsAssignableTo(typeof(IList)) ? List(type, name) : Record(type, index);
        }

        /// <summary>If the entries of a list begin with an enumeration, there is one entry for each of its values.</summary>
        object Enumeration(Type type, int index)
        {
            var values = Enum.GetValues(type);
            return values.GetValue(index < 0 ? random.Next(values.Length) : (index + 1) % values.Length)!;
        }

        object List(Type type, string name)
        {
            var item = type.IsArray ? type.GetElementType()! : type.GetGenericArguments()[0];
            var first = item.GetFields(BindingFlags.Instance | BindingFlags.Public).FirstOrDefault()?.FieldType;
            var length = first is { IsEnum: true } ? Math.Min(ListLength, Enum.GetValues(first).Length - 1) : IsInner(item) ? 5 : ListLength;
            if (gaps) length = random.Next(length);
            var list = type.IsArray ? Array.CreateInstance(item, length) : (IList)Activator.CreateInstance(type)!;
            for (var i = 0; i < length; i++)
            {
                var value = Value(item, name, i);
                if (type.IsArray) list[i] = value;
                else list.Add(value);
            }
            return list;
        }

        static bool IsInner(Type item) => item.DeclaringType == typeof(ALevelCategoryPlayData) || item == typeof(PlayerRecord.MissionData);

        string Text(string name) => name switch
        {
            "openDateTime" => Formats.GetGeneralFormat(Now.AddMinutes(-random.Next(100000))),
            "specialPropertyList" => $$"""{"__type":"MEP_RemainGenerateCount","remainGenerateCount":{{random.Next(50)}}}""",
            "lastClaimedCustomRewardVersion" or "installedVersion" or "currentVersion" => $"1.{random.Next(20)}.0",
            _ => $"{name[..Math.Min(4, name.Length)]} {random.Next(100000)} é",
        };
    }
}
