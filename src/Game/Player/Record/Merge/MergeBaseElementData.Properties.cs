using System.Globalization;
using System.Text.Json.Serialization;

namespace Fernwick;

[JsonDerivedType(typeof(MEP_UnlockTime), "MEP_UnlockTime")]
[JsonDerivedType(typeof(MEP_RemainGenerateCount), "MEP_RemainGenerateCount")]
[JsonDerivedType(typeof(MEP_ConsumeElementID), "MEP_ConsumeElementID")]
[JsonDerivedType(typeof(MEP_LockState), "MEP_LockState")]
public abstract class AMergeElementParam;

/// <summary>The element can't be used before this time.</summary>
public sealed class MEP_UnlockTime : AMergeElementParam
{
    public long unlockTime;
}

/// <summary>Elements that a building site still needs.</summary>
public sealed class MEP_ConsumeElementID : AMergeElementParam
{
    public List<int> consumeElementIDList = [];
}

/// <summary>Number of elements that this element can still create. No element uses this at present.</summary>
public sealed class MEP_RemainGenerateCount : AMergeElementParam
{
    public int remainGenerateCount;
}

/// <summary>Locks that must be opened before the element can be used: see `MergeElementData.removableLockIDs`.
/// No element uses this at present.</summary>
public sealed class MEP_LockState : AMergeElementParam
{
    public List<int> lockIDList = [];
}

/// <summary>Special properties of an element, at most one of each kind. `GetSpecialProperty` returns a new object each time: after changing it, call
/// `SetSpecialProperty`.</summary>
public sealed partial class MergeBaseElementData
{
    public T? GetSpecialProperty<T>() where T : AMergeElementParam
    {
        var index = IndexOf<T>();
        return index < 0 ? null : (T?)Json.JsonToObjectWithTypeHintName<AMergeElementParam>(specialPropertyList[index]);
    }

    public void SetSpecialProperty<T>(T property) where T : AMergeElementParam
    {
        var (index, text) = (IndexOf<T>(), Json.ObjectToJsonWithTypeHintName(property));
        if (index < 0) specialPropertyList.Add(text);
        else specialPropertyList[index] = text;
    }

    /// <summary>Returns false if the element has no such property.</summary>
    public bool RemoveSpecialProperty<T>() where T : AMergeElementParam
    {
        var index = IndexOf<T>();
        if (index >= 0) specialPropertyList.RemoveAt(index);
        return index >= 0;
    }

    int IndexOf<T>()
    {
        for (var i = 0; i < specialPropertyList.Count; i++)
        {
            if (specialPropertyList[i].AsSpan().StartsWith("{\"__type\":\"") && specialPropertyList[i].AsSpan(11).StartsWith(typeof(T).Name))
                return i;
        }
        return -1;
    }

    /// <summary>UTC ticks until which the element waits; 0 if it never had to.
    /// Each move reads this for all elements, so the number is found without parsing the whole text.</summary>
    public long UnlockTime
    {
        get
        {
            if (IndexOf<MEP_UnlockTime>() is not (>= 0 and var index)) return 0;
            var text = specialPropertyList[index].AsSpan();
            return long.TryParse(text[(text.LastIndexOf(':') + 1)..].Trim("\"}"), NumberStyles.None, CultureInfo.InvariantCulture, out var ticks)
                ? ticks : GetSpecialProperty<MEP_UnlockTime>()!.unlockTime;
        }
        set => SetSpecialProperty(new MEP_UnlockTime { unlockTime = value });
    }

    public bool IsWaiting(long nowTicks) => specialPropertyList.Count > 0 && UnlockTime > nowTicks;

    public bool Wants(int elementID) => GetWishesWith(elementID) is not null;

    /// <summary>Returns the IDs of all elements that this building site still needs, or null if `elementID` is not among them. Searches the text for
    /// the number first, because parsing it for every building site would be slow.</summary>
    public List<int>? GetWishesWith(int elementID)
    {
        if (IndexOf<MEP_ConsumeElementID>() is not (>= 0 and var index)) return null;
        Span<char> number = stackalloc char[11];
        elementID.TryFormat(number, out var length, provider: CultureInfo.InvariantCulture);
        if (!specialPropertyList[index].AsSpan().Contains(number[..length], StringComparison.Ordinal)) return null;
        var wishes = GetSpecialProperty<MEP_ConsumeElementID>()!.consumeElementIDList;
        return wishes.Contains(elementID) ? wishes : null;
    }

    /// <summary>Removes the element from those that the building site needs. Returns whether the site has everything now.</summary>
    public bool SubtractConsumeElementID(int consumeElementID)
    {
        if (GetSpecialProperty<MEP_ConsumeElementID>() is not { } wish) return true;
        wish.consumeElementIDList.Remove(consumeElementID);
        SetSpecialProperty(wish);
        return wish.consumeElementIDList.Count == 0;
    }

    // ---- number of elements that an element can still create

    /// <summary>Sets the count, unless the element has one already. A count of -1 means none.</summary>
    public void InitRemainGenerateCount(int count)
    {
        if (GetSpecialProperty<MEP_RemainGenerateCount>() is null or { remainGenerateCount: -1 })
            SetSpecialProperty(new MEP_RemainGenerateCount { remainGenerateCount = count });
    }

    /// <summary>Returns the new count, or -1 if there is none.</summary>
    public int AddRemainGenerateCount(int count)
    {
        if (GetSpecialProperty<MEP_RemainGenerateCount>() is not { } property) return -1;
        property.remainGenerateCount += count;
        SetSpecialProperty(property);
        return property.remainGenerateCount;
    }

    public bool RemoveRemainGenerateCountProperty() => RemoveSpecialProperty<MEP_RemainGenerateCount>();
}
