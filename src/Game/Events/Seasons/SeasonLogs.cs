namespace Fernwick;

public static class SeasonLogs
{
    /// <summary>Each run has a name of its own, such as SummerEvent1_Summer_2023.</summary>
    public static void SendSeasonLog(ContentsEventData row, ContentProgressType progressType, int sequence) =>
        PlayLogs.TrySendContentsLog($"{row.contentsType}_{row.seasonType}_{row.startYear}", progressType, new() { progress100 = sequence });
}
