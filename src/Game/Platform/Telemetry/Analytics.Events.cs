namespace Fernwick;

/// <summary>The events that the game reports. Those sent by `LogDefaultEvent` include the player's state.</summary>
public sealed partial class Analytics
{
    // Names of the contents in the analytics.
    public const string CustomParameterContentBingo = "bingo", CustomParameterContentPonyRace = "pony_race";
    public const string CustomParameterContentDailyQuest = "daily_quest", CustomParameterContentDailyReward = "daily_reward";
    public const string CustomParameterContentLeagueCup = "league_cup", CustomParameterContentAllStarArena = "allstar_arena";

    public void LogFirstOpenCustom() => LogEvent("first_open_custom");

    /// <summary>The first sign-in creates the account, so its event has a name of its own.</summary>
    public void LogSignIn(string provider, bool isFirst) => LogEvent(isFirst ? "sign_up" : "login", ("method", provider));

    public void LogNickNameCreate(string nickName) => LogEvent("nickname_create", ("accountNickname", nickName));

    // ---- screens and videos

    public void LogSceneView(string scene, bool isPopup) => LogEvent("scene_view", ("scene", scene), ("popup", isPopup ? 1 : 0));

    public void LogButtonClick(string scene, bool isButton, bool isPopup, string hierarchyPath) =>
        LogEvent("button_click", ("scene", scene), ("button", isButton ? 1 : 0), ("popup", isPopup ? 1 : 0), ("hierarchy", hierarchyPath));

    /// <summary>Called when the player has chosen to watch a video; `LogAdReward` when one was seen to its end.</summary>
    public void LogAdImpression(string scene) => LogEvent("ad_impression_custom", ("scene", scene));
    public void LogAdReward(string scene) => LogEvent("ad_reward_custom", ("scene", scene));

    // ---- contents

    public void LogContentStart(string contentType) => LogEvent("content_start", ("contentType", contentType));

    /// <summary>`clearType`: the player's place in a contest, otherwise -1.</summary>
    public void LogContentClear(string contentType, int clearType) =>
        LogEvent("content_clear", ("contentType", contentType), ("clearType", clearType < 0 ? "" : clearType));

    // ---- events with the state of the player and of the level in play

    partial void LogDefaultEvent(PlayerView? player, string eventName, params IEnumerable<(string, object)> parameters);

    public void LogTutorialBegin(string tutorialName) => LogDefaultEvent(Global.Player, "tutorial_begin", ("tutorialName", tutorialName));
    public void LogTutorialComplete(string tutorialName) => LogDefaultEvent(Global.Player, "tutorial_complete", ("tutorialName", tutorialName));

    /// <summary>Called when the player has chosen one of several things, such as an island.</summary>
    public void LogSelectContent(string contentType, int contentID) =>
        LogDefaultEvent(Global.Player, "select_content", ("content_type", contentType), ("item_id", contentID));

    /// <summary>Called after every change of the player's record.</summary>
    void LogCurrencies(string itemName, PlayerRecord before, PlayerRecord after)
    {
        LogCurrency(CurrencyType.Coin, after.GetCoin() - before.GetCoin(), after, itemName);
        LogCurrency(CurrencyType.Star, after.star - before.star, after, itemName);
        LogGain(CurrencyType.Energy, Refillable.Energy);
        // Leave out the life or the ticket that the player gets back for a won level.
        if (itemName == $"{ProtocolID.EndInGame}") return;
        LogGain(CurrencyType.Life, LevelFare.Life);
        LogGain(CurrencyType.Ticket, LevelFare.Ticket);

        // Reports only gains, without the energy, lives and tickets that came back with time.
        void LogGain(CurrencyType type, Refillable refillable) =>
            LogCurrency(type, Math.Max(0, refillable.Count(after) - refillable.Count(before) - refillable.CountDue(before)), after, itemName);
    }

    /// <summary>Sends the balances after the change: `Global.Player` still has those before it.</summary>
    void LogCurrency(CurrencyType type, int change, PlayerRecord after, string itemName)
    {
        if (change == 0) return;
        var player = new PlayerView();
        player.SetInfo(after);
        LogDefaultEvent(player, change > 0 ? "earn_virtual_currency" : "spend_virtual_currency",
            ("virtual_currency_name", type), ("value", Math.Abs(change)), ("item_name", itemName), ("uiLocation", MakeUILocation()));
    }

    /// <summary>Returns the names of the page and of the popup on it.</summary>
    static string MakeUILocation()
    {
        if (PageManager.I?.GetCurrPageData() is not { } page) return "empty";
        return page.GetCurrPopupData() is { } popup ? $"{page.PageID}_{popup.PopupID}" : $"{page.PageID}";
    }
}
