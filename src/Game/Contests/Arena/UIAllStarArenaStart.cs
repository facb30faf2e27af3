namespace Fernwick;

/// The entrance of the arena. It stays closed until enough levels were won.
public sealed class UIAllStarArenaStart : AUIContestStart
{
    UICountdown _timer = null!;
    UIRewardRow _reward = null!;
    UIGauge _levels = null!;
    Text _txtDescription = null!, _txtLevels = null!;
    Node _open = null!, _locked = null!;

    public override PopupID PopupID => PopupID.AllStarArenaStart;
    protected override AMatching Matching => Global.MultiPlayManager.AllStarArena;
    static GameRewardData? JoinReward => DataManager.I.GetRewardData(Global.ServerUserInfo!.AllStarArenaPlayInfo!.joinRewardID);

    protected override void OnUISetInfo()
    {
        var player = Global.ServerUserInfo!;
        (_open.Active, _locked.Active) = (MainAssetCommon.IsAllStarArenaEnabled(player), !MainAssetCommon.IsAllStarArenaEnabled(player));
        _txtDescription.Value = StringDataManager.I.GetString(_open.Active ? "all_star_arena.popup.join.desc" : "all_star_arena.popup.join.desc.more_levels");
        _timer.SetEnd(MainAssetCommon.GetAllStarArenaEndGameTicks(player));
        _reward.SetInfo(JoinReward);
        player.GetAllStarArenaRequireLevel(out var missing, out var all);
        _levels.SetValue(all > 0 ? 1 - (float)missing / all : 1);
        _txtLevels.Value = $"{all - missing} / {all}";
    }

    protected override Wait Enter()
    {
        var (run, reward) = (Global.ServerUserInfo!.AllStarArenaPlayInfo!, JoinReward);
        var request = new Protocol_AllStarArenaProgressSequence.RequestParam
        {
            nextSeq = AllStarArenaSequence.IsPlaying, arenaStart = new(run.startTimeTicks), arenaEnd = new(run.endTimeTicks), arenaEntered = MultiPlayManager.SyncedUtcNow,
        };
        return ProtocolManager.I.Ask<AResponseParam>(ProtocolID.AllStarArenaProgressSequence, request, _ =>
        {
            MainAssetCommon.SendAllStarArenaLog(0, ContentProgressType.Start, 0);
            Pop();
            if (reward is not null) UIReward.Show(StringDataManager.I.GetString("league.start_reward"), reward);
        });
    }

    void OnBtnInfo() => PopupManager.I.Push(PopupID.AllStarArenaGuide, hidePrev: false);
}
