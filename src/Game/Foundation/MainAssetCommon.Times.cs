namespace Fernwick;

public static partial class MainAssetCommon
{
    /// The two largest units: "2d 4h", "9h 12m", "5m 30s".
    public static string GetRemainingTimeFormatInDoubleScore(long ticks)
    {
        var time = new TimeSpan(Math.Max(0, ticks));
        return (time.Days, time.Hours, time.Minutes, time.Seconds) switch
        {
            ( > 0, > 0, _, _) => Text("common.time_day_hour", time.Days, time.Hours),
            ( > 0, _, _, _) => Text("common.time_day", time.Days),
            (_, > 0, > 0, _) => Text("common.time_hour_minute", time.Hours, time.Minutes),
            (_, > 0, _, _) => Text("common.time_hour", time.Hours),
            (_, _, > 0, > 0) => Text("common.time_minute_second", time.Minutes, time.Seconds),
            (_, _, > 0, _) => Text("common.time_minute", time.Minutes),
            _ => Text("common.time_second", time.Seconds),
        };

        static string Text(string id, params ReadOnlySpan<object?> values) => StringDataManager.I.GetString(id, values);
    }
}
