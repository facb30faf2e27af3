using System.Text.Json.Serialization;

namespace Fernwick;

[JsonDerivedType(typeof(MEP_UnlockTime), "MEP_UnlockTime")]
[JsonDerivedType(typeof(MEP_RemainGenerateCount), "MEP_RemainGenerateCount")]
[JsonDerivedType(typeof(MEP_ConsumeElementID), "MEP_ConsumeElementID")]
[JsonDerivedType(typeof(MEP_LockState), "MEP_LockState")]
public abstract class AMergeElementParam;

/// It waits until then.
public sealed class MEP_UnlockTime : AMergeElementParam
{
    public long unlockTime;
}

/// What a locked goal still wants.
public sealed class MEP_ConsumeElementID : AMergeElementParam
{
    public List<int> consumeElementIDList = [];
}

// No rule makes these; records may hold them.

public sealed class MEP_RemainGenerateCount : AMergeElementParam
{
    public int remainGenerateCount;
}

public sealed class MEP_LockState : AMergeElementParam
{
    public List<int> lockIDList = [];
}

/// Each read makes a new object: a change counts once it has been set. There is at most one of each kind.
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

    int IndexOf<T>()
    {
        for (var i = 0; i < specialPropertyList.Count; i++)
        {
            if (specialPropertyList[i].AsSpan().StartsWith("{\"__type\":\"") && specialPropertyList[i].AsSpan(11).StartsWith(typeof(T).Name))
                return i;
        }
        return -1;
    }

    /// 0 when it never had to wait.
    public long UnlockTime
    {
        get => GetSpecialProperty<MEP_UnlockTime>()?.unlockTime ?? 0;
        set => SetSpecialProperty(new MEP_UnlockTime { unlockTime = value });
    }

    public bool IsWaiting(long nowTicks) => specialPropertyList.Count > 0 && UnlockTime > nowTicks;

    public bool Wants(int elementID) =>
        specialPropertyList.Count > 0 && GetSpecialProperty<MEP_ConsumeElementID>() is { } wish && wish.consumeElementIDList.Contains(elementID);

    /// Whether it has all that it wanted now.
    public bool SubtractConsumeElementID(int consumeElementID)
    {
        if (GetSpecialProperty<MEP_ConsumeElementID>() is not { } wish) return true;
        wish.consumeElementIDList.Remove(consumeElementID);
        SetSpecialProperty(wish);
        return wish.consumeElementIDList.Count == 0;
    }
}
