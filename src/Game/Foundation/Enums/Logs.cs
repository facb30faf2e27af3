namespace Fernwick;

public enum LogEventType
{
    None = 0, LevelPlay = 1, InAppPurchase = 2, ContentPlay = 3, Register = 4, Login = 5, TutorialClear = 6,
}

public enum IAPLogTiming { None = 0, Try = 1, IAPResult = 2, ReceiveReward = 3 }
