namespace Fernwick;

/// The wish of the day: what it asks for, how far it is, and what it brings.
public sealed class UISingleQuest : APopup
{
    float _delayBeforeProgressShow = 0.5f;

    Text _titleText = null!;
    UIMissionInfo _missionInfo = null!;
    UICountdown _countdown = null!;
    Node _next = null!, _playButton = null!, _claimButton = null!, _confetti = null!;
    TweenAnimation _iconTween = null!;

    static PlayerRecord.MissionData Quest => Global.Player!.SingleQuest!;
    static MissionData Row => DataManager.I.GetMissionData(Quest.ID)!;

    public override PopupID PopupID => PopupID.SingleQuest;
    public override bool ShowsRun => true;

    protected override void OnUIInit() => _countdown.Ended += OnEnded;

    /// The fair brings the next wish as soon as nothing lies over it. A prize waits for the player.
    void OnEnded()
    {
        if (IsWon(Quest)) _next.Active = false;
        else Pop();
    }

    protected override void OnUISetInfo()
    {
        var (quest, row) = (Quest, Row);
        _titleText.Value = StringDataManager.I.GetString(row.missionContentsType == MissionContentsType.PowerUpDay
            ? "daily_quest.title1" : "daily_quest.title2");
        // A wish of yesterday that still has its prize: the next one comes as soon as that is taken.
        _next.Active = GetEndTicks(quest) > GameTimeManager.UtcNow.Ticks;
        _countdown.SetEnd(GetEndTicks(quest));
        _missionInfo.SetInfo(row, quest.progress);
        ShowState(quest);
    }

    /// The wish stays for its day, and longer when its reward still waits.
    public static long GetEndTicks(PlayerRecord.MissionData quest) =>
        Calendar.GetLocalTomorrowMidnightTime(GameTimeManager.ToLocal(GameTimeManager.At(quest.addedTimeTick))).Ticks;

    static bool IsWon(PlayerRecord.MissionData quest) => !quest.isRewarded && quest.IsAchieved();
    void ShowState(PlayerRecord.MissionData quest) => ShowState(IsWon(quest));
    void ShowState(bool canClaim) => (_playButton.Active, _claimButton.Active, _confetti.Active) = (!canClaim, canClaim, canClaim);

    /// What was done since the last look is counted before the player's eyes.
    protected override void OnUIPush()
    {
        var (quest, notes) = (Quest, Global.Notes!);
        var seen = notes.showProgressSingleQuestUID == quest.UID ? notes.ShowProgressSingleQuestProgress : 0;
        if (notes.ShowRefreshSingleQuest(quest.UID)) SingleQuestLogs.SendSingleQuestLog(quest, ContentProgressType.Start);
        Global.ChangeNotes(changed =>
        {
            changed.ResetShowRefreshSingleQuest();
            (changed.showProgressSingleQuestUID, changed.ShowProgressSingleQuestProgress) = (quest.UID, quest.progress);
        });
        if (seen < quest.progress) StartRoutine(ProcessShowProgress(quest, seen));
    }

    IEnumerator<Wait> ProcessShowProgress(PlayerRecord.MissionData quest, int seen)
    {
        _missionInfo.SetInfo(Row, seen);
        ShowState(false);
        _playButton.Active = !quest.IsAchieved();
        yield return Wait.Seconds(_delayBeforeProgressShow);
        yield return Wait.For(_missionInfo.ShowInfo(Row, quest.progress));
        _iconTween.Restart();
        World.Sounds.Play(quest.IsAchieved() ? "sfx_common_complete" : "sfx_common_complete2");
        ShowState(quest);
    }

    void OnBtnPlay() => PrePlay.ShowPrePlay(replacePopup: true);

    void OnBtnClaim()
    {
        var quest = Quest;
        var request = new Protocol_ClaimSingleQuest.RequestParam { missionUID = quest.UID };
        ProtocolManager.I.Ask<Protocol_ClaimSingleQuest.ResponseParam>(ProtocolID.ClaimSingleQuest, request, response =>
        {
            SingleQuestLogs.SendSingleQuestLog(quest, ContentProgressType.Clear);
            if (response.newSingleQuest is { } next) Global.ChangeNotes(notes => notes.showRefreshSingleQuestUID = next.UID);
            var title = _titleText.Value;
            Pop();
            if (response.rewardData is { } reward) UIReward.Show(title, reward, isClaimed: true);
        }, _ => Pop());
    }

    protected override bool OnPlayAuto(AutoPlayData autoPlayData)
    {
        if (_claimButton.Active) OnBtnClaim();
        else Pop();
        return true;
    }
}
