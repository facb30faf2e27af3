namespace Fernwick;

/// The events that the game reports. Those of LogDefaultEvent tell of the player's state, too.
public sealed partial class FirebaseManager
{
    public const string EventEarnVirtualCurrency = "earn_virtual_currency", EventSpendVirtualCurrency = "spend_virtual_currency",
        EventTutorialBegin = "tutorial_begin", EventTutorialComplete = "tutorial_complete";

    public const string CUSTOM_PARAMETER_CONTENT_BINGO = "bingo", CUSTOM_PARAMETER_CONTENT_DAILY_QUEST = "daily_quest", CUSTOM_PARAMETER_CONTENT_DAILY_REWARD = "daily_reward",
        CUSTOM_PARAMETER_CONTENT_LEAGUE_CUP = "league_cup", CUSTOM_PARAMETER_CONTENT_PONY_RACE = "pony_race", CUSTOM_PARAMETER_CONTENT_ALLSTAR_ARENA = "allstar_arena";

    public void LogFirstOpenCustom() => LogEvent("first_open_custom");

    // ---- screens and films

    public void LogSceneView(string scene, bool isPopup) => LogEvent("scene_view", new("scene", scene), new("popup", isPopup ? 1 : 0));

    public void LogButtonClick(string scene, bool isButton, bool isPopup, string hierarchyPath) =>
        LogEvent("button_click", new("scene", scene), new("button", isButton ? 1 : 0), new("popup", isPopup ? 1 : 0), new("hierarchy", hierarchyPath));

    /// Where a film was offered, and where one was seen to its end.
    public void LogAdImpression(string scene) => LogEvent("ad_impression_custom", new FirebaseAnalyticsParam("scene", scene));
    public void LogAdReward(string scene) => LogEvent("ad_reward_custom", new FirebaseAnalyticsParam("scene", scene));

    // ---- contents

    public void LogContentStart(string contentType) => LogEvent("content_start", new FirebaseAnalyticsParam("contentType", contentType));

    /// In a contest with the player's place, else with -1.
    public void LogContentClear(string contentType, int clearType) => LogEvent("content_clear", new("contentType", contentType), new("clearType", clearType < 0 ? "" : $"{clearType}"));

    public void LogNickNameCreate(string nickName) => LogEvent("nickname_create", new FirebaseAnalyticsParam("accountNickname", nickName));
    public void LogTutorialBegin(string tutorialName) => LogDefaultEvent(EventTutorialBegin, parameters: new FirebaseAnalyticsParam("tutorialName", tutorialName));
    public void LogTutorialComplete(string tutorialName) => LogDefaultEvent(EventTutorialComplete, parameters: new FirebaseAnalyticsParam("tutorialName", tutorialName));

    // ---- accounts

    /// The first sign-in makes the account; later ones lead back to it.
    public void LogSignIn(SignInMethod method, bool isFirst) => LogEvent(isFirst ? "sign_up" : "login", new FirebaseAnalyticsParam("method", $"{method}"));

    // ---- with the player's state

    void LogDefaultEvent(string eventName, int levelCategoryID = Common.LEVELCATEGORYID_MAIN, InGameFailType failType = InGameFailType.None, ResultID tryResult = ResultID.None,
        params IEnumerable<FirebaseAnalyticsParam> parameters) => LogEvent(eventName, [.. parameters, .. GetDefaultParameters(eventName, levelCategoryID, failType, tryResult)]);

    // ---- currencies: every change of the player's record passes here. Lives, tickets and energy come back by themselves, and tell nothing

    void LogCurrencies(ProtocolID protocolID, ServerUserData before, ServerUserData after)
    {
        LogCurrency(CurrencyType.Coin, after.GetCoin() - before.GetCoin(), protocolID);
        LogCurrency(CurrencyType.Star, after.star - before.star, protocolID);
    }

    void LogCurrency(CurrencyType type, int change, ProtocolID protocolID)
    {
        if (change > 0) LogDefaultEvent(EventEarnVirtualCurrency, parameters: [new("virtual_currency_name", $"{type}"), new("value", change), new("item_name", $"{protocolID}")]);
        else if (change < 0)
            LogDefaultEvent(EventSpendVirtualCurrency, parameters: [new("value", -change), new("virtual_currency_name", $"{type}"), new("item_name", $"{protocolID}"), new("uiLocation", MakeUILocation())]);
    }

    /// The page, and the popup on it.
    static string MakeUILocation() =>
        PageManager.I?.GetCurrPageData() is not { } page ? "empty" : page.GetCurrPopupData() is { } popup ? $"{page.PageID}_{popup.PopupID}" : $"{page.PageID}";
}
