namespace Fernwick;

/// <summary>Lists the analytics events and their parameters, for developers who edit `Misc/AnalyticsEvents`.</summary>
public static class AnalyticsListing
{
    static readonly string[] _currency = ["virtual_currency_name", "value", "item_name", "uiLocation"];

    /// <summary>Events that are usual in any game.</summary>
    static readonly string[] _recommended = ["level_end", "earn_virtual_currency", "spend_virtual_currency", "select_content", "tutorial_begin",
        "tutorial_complete", "level_start", "sign_up", "login"];

    /// <summary>The event's own parameters, which stand before those of the table.</summary>
    internal static string[] GetAdditionalParamList(string eventName) => eventName switch
    {
        "button_click" => ["scene", "button", "popup", "hierarchy"],
        "scene_view" => ["scene", "popup"],
        "content_clear" => ["contentType", "clearType"],
        "content_start" => ["contentType"],
        "ad_reward_custom" or "ad_impression_custom" => ["scene"],
        "nickname_create" => ["accountNickname"],
        "level_start" => ["level_name"],
        "level_end" => ["level_name", "success"],
        "earn_virtual_currency" or "spend_virtual_currency" => _currency,
        "select_content" => ["content_type", "item_id"],
        "tutorial_begin" or "tutorial_complete" => ["tutorialName"],
        "sign_up" or "login" => ["method"],
        _ => [],
    };

    public static void PrintAllEvent()
    {
        var rows = Asset.Get<AnalyticsEvents>("Misc/AnalyticsEvents").analyticsEventList;
        var lines = rows.SelectMany(static row => row.eventNameList).Distinct().Select(name =>
        {
            var columns = rows.Where(row => row.eventNameList.Contains(name)).Select(static row => row.columnType).ToList();
            var own = GetAdditionalParamList(name);
            return $"{name}(count:{columns.Count + own.Length}):{string.Join(",", columns)}"
                + (own.Length == 0 ? "" : $"\n+ [Recommended Param Name]:{string.Join(",", own)}");
        });
        Log.Info("Cheat", $"PrintAllEvent\n\n{string.Join('\n', lines)}");
    }

    public static void PrintRecommendedEventName() => Log.Info("Cheat", $"PrintRecommendedEventName\n{string.Join(", ", _recommended)}");
}
