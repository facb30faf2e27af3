namespace Fernwick;

public static class SeasonLogs
{
    /// Each run has a name of its own, such as SummerEvent1_Summer_2023.
    public static void SendSeasonLog(ContentsEventData row, ContentProgressType progressType, int sequence) =>
        PlayLogs.TrySendContentsLog($"{row.contentsType}_{row.seasonType}_{row.startYear}", progressType, new() { progress100 = sequence });
}
