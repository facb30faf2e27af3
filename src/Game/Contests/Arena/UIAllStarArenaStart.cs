namespace Fernwick;

/// <summary>The entrance of the arena. It stays closed until enough levels were won.</summary>
public sealed class UIAllStarArenaStart : AUIContestStart
{
    /// <summary>`OnEntered`: called when the player has come in, with the animation to keep as a background.</summary>
    public sealed record Param(Action<UIAllStarArenaAniIntroFirst> OnEntered);

    const string DimmerID = "UIAllStarArenaStart.ProcessRun";

    UIRewardRow _reward = null!;
    UIGauge _levels = null!;
    Text _txtDescription = null!, _txtLevels = null!, _txtLevelsLeft = null!;
    Image _host = null!;
    Node _open = null!, _locked = null!, _aniParent = null!, _words = null!;
    ClipPlayer _front = null!;

    /// <summary>Null once the player has come in, since `OnEntered` has received the animation.</summary>
    UIAllStarArenaAniIntroFirst? _aniIntroFirst;

    public override PopupID PopupID => PopupID.AllStarArenaStart;
    protected override AMatching Matching => Global.ContestManager.AllStarArena;
    static GameRewardData? JoinReward => DataManager.I.GetRewardData(Global.Player!.AllStarArenaPlayData!.joinRewardID);

    protected override void OnUISetInfo()
    {
        var player = Global.Player!;
        var isOpen = AllStarArenaStandings.IsAllStarArenaEnabled(player);
        (_open.Active, _locked.Active) = (isOpen, !isOpen);
        _txtDescription.Value = StringDataManager.I.GetString(!isOpen ? "all_star_arena.popup.join.desc.more_levels"
            : AllStarArenaProgress.IsLastDay(player) ? "all_star_arena.popup.join.desc.last_day" : "all_star_arena.popup.join.desc",
            ConstDataManager.I.Data.allStarArenaRoundMax);
        _host.Picture = Picture.Get(isOpen ? "guide/host_hello" : "guide/host_explaining");
        _timer.SetEnd(AllStarArenaStandings.GetAllStarArenaEndGameTicks(player));
        _reward.SetInfo(JoinReward);
        player.GetAllStarArenaRequireLevel(out var missing, out var all);
        _levels.SetValue(all > 0 ? 1 - (float)missing / all : 1);
        _txtLevels.Value = $"{all - missing} / {all}";
        _txtLevelsLeft.Value = StringDataManager.I.GetString("common.ui_levels_left", missing);
    }

    protected override void OnUIPush()
    {
        base.OnUIPush();
        _aniIntroFirst = UIAllStarArenaAniIntroFirst.Make(_aniParent);
        _aniIntroFirst.Play_IdleBefore();
        _front.Play("idle");
    }

    /// <summary>Hides the host while another popup is open, such as the one for a nickname, which shows the host itself.</summary>
    protected override void OnUILoseFocus(PopupID fromPopupID) => _host.Node.Active = _words.Active = false;
    protected override void OnUIRegainFocus(PopupID fromPopupID) => _host.Node.Active = _words.Active = true;

    protected override void OnUIPop()
    {
        _aniIntroFirst?.Node.Destroy();
        _aniIntroFirst = null;
    }

    /// <summary>Opens the next main level, as more levels must be won first.</summary>
    void OnBtnPlay() => PrePlay.ShowPrePlay(replacePopup: true);

    protected override bool IsOpen => Global.Player!.AllStarArenaPlayData!.endTicks > ContestManager.SyncedUtcNow.Ticks;
    protected override void ShowClosed() => AllStarArenaStep.ShowParticipationEnded();

    protected override Wait Enter()
    {
        var (run, reward) = (Global.Player!.AllStarArenaPlayData!, JoinReward);
        var request = new Protocol_AllStarArenaProgressSequence.RequestParam
        {
            nextSeq = AllStarArenaSequence.IsPlaying, arenaStart = new(run.startTicks), arenaEnd = new(run.endTicks),
            arenaEntered = ContestManager.SyncedUtcNow,
        };
        return ProtocolManager.I.Ask<AResponseParam>(ProtocolID.AllStarArenaProgressSequence, request, _ =>
        {
            AllStarArenaLogs.SendAllStarArenaLog(0, ContentProgressType.Start, 0);
            StartRoutine(ProcessRun(reward));
        });
    }

    /// <summary>Plays the animation that leads into the arena, and then shows the reward for joining.</summary>
    IEnumerator<Wait> ProcessRun(GameRewardData? reward)
    {
        using var hold = TopDimmer.I.Hold(DimmerID);
        _front.Play("leave");
        while (_front.IsPlaying) yield return Wait.NextFrame;
        World.Sounds.Play("sfx_allStarArena_enterFirst");
        _aniIntroFirst!.Play_Run();
        while (_aniIntroFirst.IsPlaying) yield return Wait.NextFrame;
        ((Param)GetParam()!).OnEntered(_aniIntroFirst);
        _aniIntroFirst = null;
        Pop();
        if (reward is not null) UIReward.Show(StringDataManager.I.GetString("league.start_reward"), reward);
    }

    void OnBtnInfo() => PopupManager.I.Push(PopupID.AllStarArenaGuide);

    protected override bool OnPlayAuto(AutoPlayData autoPlayData)
    {
        if (_open.Active) return base.OnPlayAuto(autoPlayData);
        Pop();
        return true;
    }
}
