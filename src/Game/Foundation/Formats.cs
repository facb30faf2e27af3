using System.Globalization;

namespace Fernwick;

/// <summary>Times, counts, prices and colours as texts, and back.</summary>
public static class Formats
{
    public const string LogTimestampFormat = "{0:0000}-{1:00}-{2:00} {3:00}:{4:00}:{5:00} UTC";
    public const string GeneralTimestampFormat = "{0:0000}-{1:00}-{2:00} {3:00}-{4:00}-{5:00} UTC";

    // ---- points in time

    public static string GetLogTimestamp(DateTime dateTime) => Format(LogTimestampFormat, dateTime);

    /// <summary>Returns the time as it is written in saves.</summary>
    public static string GetGeneralFormat(DateTime dateTime) => Format(GeneralTimestampFormat, dateTime);

    static string Format(string format, DateTime time) =>
        string.Format(CultureInfo.InvariantCulture, format, time.Year, time.Month, time.Day, time.Hour, time.Minute, time.Second);

    /// <summary>Reads the formats of logs and of saves: their numbers are at the same positions.</summary>
    public static bool TryParseGeneralTime(string str, out DateTime dateTime)
    {
        dateTime = DateTime.MinValue;
        if (str.Length < "yyyy-MM-dd HH-mm-ss UTC".Length) return false;
        var numbers = $"{str[0..4]} {str[5..7]} {str[8..10]} {str[11..13]} {str[14..16]} {str[17..19]}";
        return DateTime.TryParseExact(numbers, "yyyy MM dd HH mm ss", CultureInfo.InvariantCulture, DateTimeStyles.None, out dateTime);
    }

    // ---- spans of time

    public static string GetColonTimeFormat_Min_Sec(TimeSpan timeSpan) => $"{timeSpan.Minutes:d2}:{timeSpan.Seconds:d2}";

    /// <summary>Returns hours, minutes and seconds; two days are 48 hours. If no time is left, the hours are left out.</summary>
    public static string GetColonTimeFormat_Hour_Min_Sec(TimeSpan timeSpan) =>
        timeSpan > TimeSpan.Zero
            ? $"{timeSpan.Days * 24 + timeSpan.Hours:d2}:{GetColonTimeFormat_Min_Sec(timeSpan)}" : GetColonTimeFormat_Min_Sec(timeSpan);

    public static string GetZeroTimeFormat() => "0s";

    // ---- counts and prices

    public const string DefaultCurrency = "USD";

    public static string GetCountText(int count) => $"x{count}";
    public static string GetCountText(string strCount) => $"x{strCount}";
    public static string GetCurrencyText(int value) => value.ToString(CultureInfo.InvariantCulture);

    /// <summary>Returns the number with its digits in groups: "1,234,567".</summary>
    public static string GetRealCurrencyText(long value) => value.ToString("n0", CultureInfo.InvariantCulture);

    public static string GetPriceText(string value) => $"{DefaultCurrency} {value}";

    // ---- colours and places

    public static string GetColoredText(string text, byte red, byte green, byte blue, byte alpha) =>
        $"<color=#{red:X2}{green:X2}{blue:X2}{alpha:X2}>{text}</color>";

    /// <summary>`array`: red, green, blue and perhaps alpha, each from 0 to 255.</summary>
    public static Color GetColor(int[] array)
    {
        if (array.Length is 3 or 4) return new(array[0] / 255f, array[1] / 255f, array[2] / 255f, array.Length == 4 ? array[3] / 255f : 1);
        Log.Error("Common", $"Cannot get color info. Array Length : {array.Length}");
        return new(0, 0, 0, 0);
    }

    public static bool TryParseVector3(string x, string y, string z, out Vector3 v)
    {
        var isVector = TryParse(x, out v.X) & TryParse(y, out v.Y) & TryParse(z, out v.Z);
        if (!isVector) v = default;
        return isVector;
    }

    static bool TryParse(string text, out float number) => float.TryParse(text, CultureInfo.InvariantCulture, out number);

    // ---- the player's language

    /// <summary>Converts a two-letter code such as "de". Returns English for a language that the game doesn't have.</summary>
    public static LanguageID SystemLanguageToLanguageID(string systemLanguage) => systemLanguage switch
    {
        "ko" => LanguageID.Korean,
        "de" => LanguageID.German,
        "ja" => LanguageID.Japanese,
        "fr" => LanguageID.French,
        "pt" => LanguageID.Portuguese,
        "es" => LanguageID.Spanish,
        "it" => LanguageID.Italian,
        _ => LanguageID.English,
    };

    /// <summary>Returns the two largest units: "2d 4h", "9h 12m", "5m 30s".</summary>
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
            // Show at least one second until the time is over. Some time limits stand still between levels, and "0s" would look like their end.
            _ => Text("common.time_second", time.Ticks > 0 ? Math.Max(1, time.Seconds) : 0),
        };

        static string Text(string id, params ReadOnlySpan<object?> values) => StringDataManager.I.GetString(id, values);
    }

    /// <summary>Returns the remaining time without its seconds, for texts that are not updated every second.</summary>
    public static string GetRemainingMinutes(long ticks) => GetRemainingTimeFormatInDoubleScore(ticks - ticks % TimeSpan.TicksPerMinute);
}
