namespace Fernwick;

/// The parts of the copy. Most are what they are in the record.
public sealed partial class ServerUserInfo
{
    public sealed class HardWinResultInfo : ServerUserData.HardWinResultData;
    public sealed class BoosterInfo : ServerUserData.BoosterData;
    public sealed class PrePlayBoosterInfo : ServerUserData.PrePlayBoosterData;
    public sealed class SurplusHeartInfo : ServerUserData.SurplusHeartData;
    public sealed class SurplusTicketInfo : ServerUserData.SurplusTicketData;
    public sealed class ShopItemInfo : ServerUserData.ShopItemData;
    public sealed class ContentsOpenInfo : ServerUserData.ContentsOpenData;

    public sealed class TimeBasedItemInfo
    {
        public TimeBasedItemType timeBasedItemType;
        public long tick;
    }

    public sealed class MissionInfo : ServerUserData.MissionData
    {
        public MissionListType missionListType;

        public void SetInfo(ServerUserData.MissionData mission) => mission.FillClone(this);

        public override MissionInfo Clone() => (MissionInfo)MemberwiseClone();
    }

    /// A gift of the customer support that waits for the player.
    public sealed class CSUserRewardInfo
    {
        [FireStoreField(0)] public int coin;
        [FireStoreField(1)] public int life;
        public int star;
        [FireStoreField(3)] public List<BoosterInfo> boosterInfoList = [];
        [FireStoreField(4)] public List<PrePlayBoosterInfo> prePlayBoosterInfoList = [];
        [FireStoreField(5)] public int ticket;
        [FireStoreField(6)] public int energy;

        public bool HasReward() => coin > 0 || life > 0 || star > 0 || ticket > 0 || energy > 0 || boosterInfoList.Count > 0 || prePlayBoosterInfoList.Count > 0;
    }
}

/// The chain of missions that the player works on.
public sealed class BasicMissionInfo
{
    [FireStoreField(0)] public uint UID;
    [FireStoreField(1)] public int ID;
    [FireStoreField(2)] public ServerUserInfo.MissionInfo? currentMissionInfo = new();
    [FireStoreField(3)] public int currentSequence = -1;
    [FireStoreField(4)] public int remainingProgress;
    [FireStoreField(5)] public long basicMissionEndTimeTick;

    public bool IsPlaying() => UID != 0 && currentMissionInfo is { isRewarded: false };

    public BasicMissionInfo Clone()
    {
        var copy = (BasicMissionInfo)MemberwiseClone();
        copy.currentMissionInfo = currentMissionInfo?.Clone();
        return copy;
    }
}

public sealed class CustomRewardInfo
{
    [FireStoreField(1)] public string lastClaimedCustomRewardVersion = "";
    [FireStoreField(2)] public List<int> unclaimedCustomRewardIDList = [];
}
