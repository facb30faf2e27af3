namespace Fernwick;

/// <summary>Values for the whole game: a table with a single row. Each content declares its own columns in its folder. Columns with Permyriad in
/// their names count parts of 10,000.</summary>
public sealed partial class ConstData : AData
{
    public int releaseLevelGroupID;
    public int releaseMajorLevel;
    public int maxLevelToRetryDirectly;
    public int logCountMax;
    public int skillLockTooltipForceShowCooltime;

    // ---- used by several rooms

    public int successRewardEnergyBase;

    /// <summary>Factor by which a level counts during double time.</summary>
    public int hotTimeRewardRate;

    public int[] mergeEnergyShopPurchaseCoinCosts = [];
    public int mergeEnergyShopRewardID;
    public int mergeElementInventorySizeDefault;

    /// <summary>Price of one part of a picture whose season is over.</summary>
    public int galleryPartCoinPrice;

    public int allStarArenaRoundMax;
    public float lobbyNetworkWaitTimeInSeconds;

    // ---- the player's age

    public int ageMin;
    public int ageMax;
    public int minChildAge;

    // ---- addresses

    public string supportEmail = "";

    /// <summary>Web pages with the terms and the privacy policy. If an address is empty, the game shows its own text.</summary>
    public string termsAddress = "", privacyAddress = "";

    /// <summary>Web page for reviews of the game. If it is empty, the game asks nobody for a review.</summary>
    public string reviewAddress = "";

    /// <summary>Step 1 asks whether the game is fun, step 2 asks for a review. `inAppReviewLevel_...`: first level at which the question is asked.
    /// `inAppReviewTotalCount_...`: how often it is asked at most.</summary>
    public int inAppReviewLevel_Step1, inAppReviewLevel_Step2, inAppReviewTotalCount_Step1, inAppReviewTotalCount_Step2;

    // ---- columns that may be in the row, but that no rule reads yet

    public int showWordMission, dailyPushTimingHours, dailyPushTimingMinutes, maxVideoChanceOnWinningStreak;
    public int firstBingoTutorialCoordX, firstBingoTutorialCoordY, movesNearFailFaceAnimCount, movesNearFailWarningStringCount;
    public int forestLeagueFakeProgressMin, forestLeagueFakeProgressMax, forestUpToDateIntervalInSeconds, forestLeagueNetworkTimeoutInSeconds;
    public int ponyRaceNetworkTimeoutInSeconds, allStarArenaNetworkTimeoutInSeconds, devForestLeagueJoinUserCountPermyriadMin;
    public int moveCountRecommendMin, moveCountRecommendMax, moveCountDiffMaxPermyriad;

    // ---- values that have no column of their own yet, by name

    public Named<int>[] intDatas = [];
    public Named<float>[] floatDatas = [];
    public Named<string>[] stringDatas = [];
    public Named<int[]>[] intArrayDatas = [];
    public Named<float[]>[] floatArrayDatas = [];
    public Named<string[]>[] stringArrayDatas = [];

    public sealed class Named<T>
    {
        public string fieldName = "";
        public T value = default!;
    }

    public override DataID GetID() => 1;
}
