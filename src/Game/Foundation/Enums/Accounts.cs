namespace Fernwick;

/// The languages that the texts can exist in.
public enum LanguageID
{
    None = 0, Korean = 1, English = 2, German = 3, Japanese = 4, French = 5, Portuguese = 6, Spanish = 7, Italian = 8,
}

public enum PrivacyRegulationType { None = 0, COPPA = 1, GDPR = 2 }

public enum PlayerType { None = 0, User = 1, Tester = 2, AutoPlay = 3 }

public enum TimeType { None = 0, Utc = 1, Local = 2 }

/// Sunday first, numbered from 1.
public enum DayType { None = 0, Sunday = 1, Monday = 2, Tuesday = 3, Wednesday = 4, Thursday = 5, Friday = 6, Saturday = 7 }

public enum SeasonType { None = 0, Spring = 1, Summer = 2, Halloween = 3, Christmas = 4 }

public enum LogEventType
{
    None = 0, LevelPlay = 1, InAppPurchase = 2, ContentPlay = 3, Register = 4, Login = 5, TutorialClear = 6,
}

public enum IAPLogTiming { None = 0, Try = 1, IAPResult = 2, ReceiveReward = 3 }

public enum InterstitialZone { OutGameLoading = 0, AppFocus = 1 }
public enum RewardVideoType { LivesMore = 0, PreBooster = 1, LobbyAdReward = 2 }

public enum SignInMethod { None = 0, Anonymous = 1, Facebook = 2, Apple = 3 }

public enum DataRefreshResult { None = 0, OverwriteToServer = 1, BeOverwrittenByServer = 2 }

public enum NotificationCategory { None = 0, DailyNotification = 1, RewardNotification = 2, LifeNotification = 3 }

public enum NotificationAction { None = 0 }
