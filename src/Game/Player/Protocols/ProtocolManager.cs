namespace Fernwick;

/// The only way to change the player record: every change is a request to one of its protocols.
public sealed class ProtocolManager : SingletonMonoBehaviour<ProtocolManager>
{
    static readonly Func<AProtocol>[] kinds =
    [
        static () => new Protocol_GetServerUserData(),
        static () => new Protocol_StartInGame(),
        static () => new Protocol_EndInGame(),
        static () => new Protocol_ContinueLevel(),
        static () => new Protocol_ChangeLevel(),
        static () => new Protocol_ChangeLevelGroup(),
        static () => new Protocol_GetLevelMilestoneReward(),
        static () => new Protocol_ProcessRemainingMainLevelCategoryReward(),
        static () => new Protocol_RefillHeart(),
        static () => new Protocol_RefillTicket(),
        static () => new Protocol_ConsumeSurplusHeart(),
        static () => new Protocol_ConsumeSurplusTicket(),
        static () => new Protocol_PurchaseNonCashShopItem(),
        static () => new Protocol_PurchaseShopItem(),
        static () => new Protocol_ClaimDailyBonusReward(),
        static () => new Protocol_ObtainNeverEndingParade(),
        static () => new Protocol_GetReward(),
        static () => new Protocol_GetCustomReward(),
        static () => new Protocol_GetCSReward(),
        static () => new Protocol_RewardVideo(),
        static () => new Protocol_BasicMissionGetReward(),
        static () => new Protocol_CheckRefreshBasicMission(),
        static () => new Protocol_ClaimSingleQuest(),
        static () => new Protocol_RefreshBingoMission(),
        static () => new Protocol_ClaimBingoMissionReward(),
        static () => new Protocol_ClaimBingoMissionCellReward(),
        static () => new Protocol_ChangePlayingBingoMissionCoord(),
        static () => new Protocol_RefreshGrandCarnival(),
        static () => new Protocol_ClearGrandCarnivalLevel(),
        static () => new Protocol_GetAllStarArenaLevelReward(),
        static () => new Protocol_ForestLeagueProgressSequence(),
        static () => new Protocol_ForestLeagueGetReward(),
        static () => new Protocol_ForestLeagueFetchUserData(),
        static () => new Protocol_PonyRaceProgressSequence(),
        static () => new Protocol_PonyRaceGetReward(),
        static () => new Protocol_PonyRaceFetchUserData(),
        static () => new Protocol_AllStarArenaProgressSequence(),
        static () => new Protocol_AllStarArenaGetReward(),
        static () => new Protocol_AllStarArenaFetchUserData(),
        static () => new Protocol_ContentEventStart(),
        static () => new Protocol_ContentEventUpdate(),
        static () => new Protocol_ContentEventGetReward(),
        static () => new Protocol_ContentEventGetFinalReward(),
        static () => new Protocol_ContentEventPurchase(),
        static () => new Protocol_NickName(),
        static () => new Protocol_SaveTutorial(),
        static () => new Protocol_UpdateStepUpData(),
        static () => new Protocol_StepUp(),
        static () => new Protocol_UpdateStepUpLastCheckTime(),
        static () => new Protocol_SetLastLobbyUpdateTime(),
        static () => new Protocol_RestoreTimeFromPausedState(),
        static () => new Protocol_MergeSystem_TouchBoard(),
        static () => new Protocol_MergeSystem_DragBoard(),
        static () => new Protocol_MergeSystem_TouchSpawner(),
        static () => new Protocol_MergeSystem_DisposeElement(),
        static () => new Protocol_MergeSystem_PurchaseEnergy(),
        static () => new Protocol_MergeSystem_InsertToElementInventory(),
        static () => new Protocol_MergeSystem_OutFromElementInventory(),
        static () => new Protocol_MergeSystem_OutFromRewardElementInventory(),
        static () => new Protocol_MergeSystem_AddElementInventorySlot(),
        static () => new Protocol_MergeSystem_InsertToRewardElementInventory(),
        static () => new Protocol_MergeSystem_SetElementOnBoard(),
        static () => new Protocol_GetNewMergeEpisode(),
    ];

    readonly Dictionary<ProtocolID, AProtocol> _protocolDic = [];

    protected override void OnCreate()
    {
        base.OnCreate();
        foreach (var make in kinds) Add(make());
    }

    public void Add(AProtocol protocol)
    {
        _protocolDic.Add(protocol.ProtocolID, protocol);
        protocol.Init(this);
    }

    /// Whoever must not overlap a running protocol waits for this.
    public bool IsRunning
    {
        get
        {
            foreach (var protocol in _protocolDic.Values) if (protocol.IsRunning) return true;
            return false;
        }
    }

    public void Request(ProtocolID id, ARequestParam? request, Action<AResponseParam?>? onResponse)
    {
        if (_protocolDic.TryGetValue(id, out var protocol)) protocol.Request(request, onResponse);
        else Log.Error("Protocol", $"Not found protocol : {id}");
    }

    /// For protocols that are known to answer with this kind. Errors of the frame arrive as null.
    public void Request<TResponse>(ProtocolID id, ARequestParam request, Action<TResponse?> onResponse) where TResponse : AResponseParam =>
        Request(id, request, response => onResponse(response as TResponse));
}
