namespace Fernwick;

/// What a lost level takes with it.
public sealed class UIInGameLostInfo : Component
{
    Node _life = null!, _winningStreakRoot = null!, _trophyRoot = null!;
    Text _winningStreakText = null!, _trophyText = null!;
    readonly List<Image> _missionIcons = [];
    readonly List<Text> _missionTexts = [];

    /// Some screens tell of the life in another way.
    readonly bool _showsLife = true;

    /// Whether it is more than a life.
    public bool SetInfo(InGameManager level)
    {
        var info = level.StartInfo;
        var streak = MainAssetCommon.GetCurrWinStreakData(Global.ServerUserInfo, info.levelCategoryID)?.streak ?? 0;
        _life.Active = _showsLife && info.isConsumed;
        _winningStreakRoot.Active = info.useWinningStreak && streak > 0;
        _winningStreakText.Value = StringDataManager.I.GetString("pre_play.popup.main.0.0.desc.1", streak);
        var lostTrophies = info.levelCategoryID != Common.LEVELCATEGORYID_ALLSTARARENA ? 0
            : NetworkLogic.GetAllStarArenaTrophyCount(info.tryCount) - NetworkLogic.GetAllStarArenaTrophyCount(info.tryCount + 1);
        _trophyRoot.Active = lostTrophies > 0;
        _trophyText.Value = $"–{lostTrophies}";
        var losesMissions = ShowMissions(level);
        // Where there is little room, many are small.
        Node.Scale = new(Math.Min(1, Node.Rect!.Size.X / Node.Require<RowLayout>().Measure().X));
        return _winningStreakRoot.Active || _trophyRoot.Active || losesMissions;
    }

    /// What was gathered for missions counts only in a level that is won.
    bool ShowMissions(InGameManager level)
    {
        var missions = Global.ServerUserInfo?.GetAllNotAchievedMissionInfoList(level.StartInfo.levelCategoryID) ?? [];
        var lost = missions.Select(static mission => DataManager.I.GetMissionData(mission.ID)!).DistinctBy(static row => row.missionTypeID)
            .Select(row => (Icon: row.GetIcon(), Count: level.MissionManager.GetElementMissionCount(row.GetMissionTypeData()!)))
            .Where(static gathered => gathered.Count > 0).ToList();
        for (var i = 0; i < _missionIcons.Count; i++)
        {
            _missionIcons[i].Node.Parent!.Active = i < lost.Count;
            if (i >= lost.Count) continue;
            _missionIcons[i].Picture = lost[i].Icon;
            _missionTexts[i].Value = $"–{lost[i].Count}";
        }
        return lost.Count > 0;
    }
}
