namespace Fernwick;

public enum NotificationCategory { None = 0, DailyNotification = 1, RewardNotification = 2, LifeNotification = 3 }

public enum NotificationAction { None = 0 }
