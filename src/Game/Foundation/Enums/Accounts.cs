namespace Fernwick;

public enum PrivacyRegulationType { None = 0, COPPA = 1, GDPR = 2 }

public enum PlayerType { None = 0, User = 1, Tester = 2, AutoPlay = 3 }

public enum SignInMethod { None = 0, Anonymous = 1, Facebook = 2, Apple = 3 }

public enum DataRefreshResult { None = 0, OverwriteToServer = 1, BeOverwrittenByServer = 2 }
