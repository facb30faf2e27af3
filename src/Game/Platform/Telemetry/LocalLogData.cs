using Key = Fernwick.LocalSaveManager.Key;

namespace Fernwick;

/// <summary>Play logs that could not be written to files, for example into a locked folder.
/// They are kept among the saves until the next start.</summary>
public sealed class LocalLogData
{
    public sealed class LocalLogContainer
    {
        public string json = "", fileName = "";
    }

    public List<LocalLogContainer> containerList = [];

    public void Add(PlayData log, string fileName) => containerList.Add(new() { json = Json.ObjectToJson(log), fileName = fileName });

    public static LocalLogData GetLocalLogData() => LocalSaveManager.I.GetObject<LocalLogData>(Key.LogLocalData) ?? new();
    public static void SetLocalLogData(LocalLogData data) => LocalSaveManager.I.SetObject(Key.LogLocalData, data);
}
