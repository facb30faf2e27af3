namespace Fernwick;

public sealed partial class PlayerRecord
{
    /// <summary>The player's data that other players see in contests. Each contest adds its own fields.
    /// Nobody takes part without a nickname.</summary>
    public sealed partial class ContestData
    {
        [Field(0)] public string? nickName;
        [Field(1)] public int nickNameEditCount;

        /// <summary>The animal that the player has chosen, from 1 on.</summary>
        [Field(107)] public int face;
        [Field(2)] public string? deviceID;
        [Field(100)] public int totalAllStarArenaPlayCount;
        [Field(101)] public long recentLevelClearTime;
        [Field(102)] public long installedTicks;
        [Field(103)] public int mainLevelMaxWinStreakCount;
        [Field(104)] public int firstTryClearCount;
        [Field(105)] public int bingoClearCount;
        [Field(106)] public int grandCarnivalClearCount;

        public bool HasNickName() => !string.IsNullOrEmpty(nickName);
    }
}
