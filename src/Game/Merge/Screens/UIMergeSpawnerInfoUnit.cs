namespace Fernwick;

/// A place in the bar of spawners: locked, empty, or with a spawner that works or rests.
public sealed partial class UIMergeSpawnerInfoUnit : Component
{
    const float GaugeSpeed = 1.2f, GaugeOffDelay = 0.5f;

    /// So finely the ring of its rest fills: more can't be seen.
    const int RestSteps = 120;

    /// Of so many cells, a finger that rests there leaves one free.
    const int CellsForFreeOne = 4;

    const int CellsToMoveIn = 2;

    /// So many things it has brought at least before it stops for want of room.
    const int Handful = 3;

    /// From one time that a resting finger hears why nothing comes to the next.
    const float SecondsOfWords = 3;

    /// Whoever hears that nobody needs what it brings has to notice that first. Touches that follow mean it, until there was a pause.
    const float NoticeSeconds = 1.2f, PauseSeconds = 8;

    Node _unlockObject = null!, _lockObject = null!, _iconEnergy = null!, _iconCheck = null!, _timer = null!, _named = null!;
    UIMergeElementIcon _iconSpawner = null!;
    Text _lockText = null!, _timerText = null!;
    Image _rest = null!;
    UIGauge _expGauge = null!;
    TweenAnimation _stuck = null!, _lockStuck = null!, _spawn = null!, _recommend = null!;
    UIMergeSpawnerInfoLandmark _landmark = null!;
    UIMergeElementInfo _mergeElementInfo = null!;
    int _slotIndex, _openEpisodeID;
    long _shownSeconds = -1;
    double _gaugeOffTime;

    /// Some building still wants what it brings.
    bool _isOfUse;

    /// If none does, touches between these times mean it.
    double _meantFrom, _meantUntil;

    /// The touch that holds it, and how many cells were free then.
    double _heldSince;
    int _freeBefore;

    /// The last thing in fog of which the player has heard here.
    uint _toldOfUID;

    /// It has brought something, and wasn't held.
    public event Action? Tapped;

    static MergeData MergeInfo => Global.MergePlay.MergeInfo;
    static MergeChains Tables => Global.MergeHost.MergeChains;

    public UIMergeSpawnerInfoLandmark Landmark => _landmark;
    MergeSpawnerUserData? Spawner => MergeInfo.GetMergeSpawnerUserDataAt(_slotIndex);
    public bool IsAwake => Spawner is { } spawner && GameTimeManager.UtcNow.Ticks >= spawner.spawnCooltimeEndTicks;

    public void Init(int slotIndex, UIMergeElementInfo mergeElementInfo) => (_slotIndex, _mergeElementInfo) = (slotIndex, mergeElementInfo);

    public void Hide() => _unlockObject.Active = false;

    public void SetInfo()
    {
        _isUpgrading = false;
        _openEpisodeID = Spawner is null ? Tables.GetSpawnerOpenEpisode(_slotIndex) : 0;
        // On an old island that is built once more, the places of later ones are empty.
        var farthest = Math.Max(MergeInfo.currentEpisodeID, Global.Player?.FarthestEpisodeID ?? 0);
        _lockObject.Active = _openEpisodeID > farthest || Spawner is null && _openEpisodeID == 0;
        _lockText.Value = _openEpisodeID == 0 ? "" : StringDataManager.I.GetString("common.episode_param", _openEpisodeID);
        _unlockObject.Active = _landmark.Node.Active = Spawner is not null;
        if (Spawner is not { } spawner)
        {
            _landmark.Clear();
            HideState();
            return;
        }
        _landmark.SetInfo(MergeInfo, spawner);
        UpdateUse();
        _unlockObject.Position = Vector2.Zero;
        _shownSeconds = -1;
        _gaugeOffTime = 0;
        _expGauge.SetValue(GetExpPart(spawner));
        ShowState(spawner);
    }

    public void UpdateUse() => _isOfUse = Spawner is { } spawner && Global.MergeHost.MergeRules.IsOfUse(MergeInfo, spawner);

    void HideState()
    {
        (_iconEnergy.Active, _iconCheck.Active, _timer.Active, _expGauge.Node.Active, _named.Active) = (false, false, false, false, false);
        _iconSpawner.SetMisty(false);
    }

    // ---- working and resting

    protected override void OnUpdate()
    {
        if (Spawner is { } spawner && !IsTravelling && !MergeManager.I.MergeAnimationManager.IsChangingEpisode) ShowState(spawner);
    }

    /// Writes only what has changed.
    void ShowState(MergeSpawnerUserData spawner)
    {
        var left = spawner.spawnCooltimeEndTicks - GameTimeManager.UtcNow.Ticks;
        var seconds = left > 0 ? (left - 1) / TimeSpan.TicksPerSecond + 1 : 0;
        if (seconds != _shownSeconds)
        {
            if (_shownSeconds <= 0 || seconds == 0) _iconSpawner.SetSpawner(spawner.ID, seconds > 0);
            _shownSeconds = seconds;
            _timer.Active = seconds > 0;
            if (seconds > 0) _timerText.Value = ToTime(seconds);
        }
        if (seconds > 0 && DataManager.I.GetMergeSpawnerData(spawner.ID) is { spawnCooltimeSecond: > 0 and var all })
            _rest.FillAmount = MathF.Floor((1 - (float)left / TimeSpan.TicksPerSecond / all) * RestSteps) / RestSteps;
        (_iconEnergy.Active, _iconCheck.Active) = (seconds == 0 && _isOfUse, seconds == 0 && !_isOfUse);
        _iconSpawner.SetMisty(_iconCheck.Active);
        var isNearlyGrown = IsNearlyGrown(spawner);
        _expGauge.Node.Active = isNearlyGrown || World.Clock.Now < _gaugeOffTime
            || _mergeElementInfo.IsAboutSpawner(_slotIndex) && !IsMaxStageInEpisode(spawner);
        if (isNearlyGrown) TellOfGauge();
        _named.Active = _mergeElementInfo.NamedSlots.Contains(_slotIndex);
    }

    static string ToTime(long seconds) =>
        seconds < 3600 ? $"{seconds / 60:00}:{seconds % 60:00}" : $"{seconds / 3600}:{seconds / 60 % 60:00}:{seconds % 60:00}";

    public static bool IsMaxStageInEpisode(MergeSpawnerUserData spawner) =>
        DataManager.I.GetMergeSpawnerData(spawner.ID) is not { } row
            || row.Stage_Cooked >= Tables.GetSpawnerMaxStage(MergeInfo.currentEpisodeID, spawner.GroupID);

    static float GetExpPart(MergeSpawnerUserData spawner) =>
        DataManager.I.GetMergeSpawnerData(spawner.ID) is { demandExp: > 0 and var demand } ? Math.Min((float)spawner.curExp / demand, 1) : 0;

    bool IsNearlyGrown(MergeSpawnerUserData spawner)
    {
        var shares = ConstDataManager.I.Data.alwaysActivateSpawnerExpGaugePermyriadArray;
        return _slotIndex < shares.Length && GetExpPart(spawner) is < 1 and var part && part * 10000 >= shares[_slotIndex]
            && !IsMaxStageInEpisode(spawner);
    }

    public void SpawnerRecommend(bool isRecommended)
    {
        if (isRecommended) _recommend.Restart();
        else
        {
            _recommend.Kill();
            _iconSpawner.Node.Scale = Vector2.One;
        }
    }

    // ---- touches

    public void OnBtnSpawn()
    {
        if (Spawner is null) return;
        if (!IsAwake)
        {
            RefuseAtRest();
            return;
        }
        if (!_isOfUse && !IsMeant()) return;
        var lacking = FindLacking();
        Global.MergePlay.SpawnElementByProtocol(_slotIndex, errorCode => OnSpawned(errorCode, lacking));
    }

    /// Why whoever holds it may want no more just now.
    string? FindReasonToStop(HashSet<uint> lacked) => DescribeServedSite(lacked) ?? DescribeFog() ?? (IsHeld ? DescribeRoom() : null);

    /// Its buildings stand, and fog alone still waits for something. Each such thing is named once: whoever makes greater ones has made them in vain.
    string? DescribeFog()
    {
        if (Global.MergeHost.MergeRules.FindLastUse(MergeInfo, Spawner!) is not { } fogged || fogged.UID == _toldOfUID) return null;
        _toldOfUID = fogged.UID;
        return StringDataManager.I.GetString("merge_board.stall_for_cloud", MergeTitles.GetMergeElementName(MergeInfo.currentEpisodeID, fogged.ID));
    }

    /// Energy is dear. Whoever wants what nobody needs touches once more.
    bool IsMeant()
    {
        var now = World.Clock.Now;
        if (now > _meantUntil) _meantFrom = now + NoticeSeconds;
        _meantUntil = now + PauseSeconds;
        if (now >= _meantFrom) return true;
        Stop(static () => MergePlay.ShowToast("merge_board.stall_not_needed"));
        return false;
    }

    /// The sites that lack something that it brings.
    HashSet<uint> FindLacking() => MergeWish.FindLacking(MergeInfo, Tables.GetGroupsOfSpawner(Spawner!.GroupID));

    /// The last thing has come that one of them lacked from here: nobody needs to go on spending energy for it.
    string? DescribeServedSite(HashSet<uint> lacked)
    {
        lacked.ExceptWith(FindLacking());
        return lacked.Count == 0 || MergePlay.IsLessonShowing ? null
            : IslandProgress.DescribeServed(MergeInfo, MergeInfo.GetMergeBaseElementData(lacked.First())!);
    }

    void OnSpawned(ProtocolErrorCode errorCode, HashSet<uint> lacked)
    {
        _mergeElementInfo.Close(true);
        switch (errorCode)
        {
            case ProtocolErrorCode.Success:
                _spawn.Restart();
                if (!IsHeld) UIRisingWords.ShowEnergy(MergeRules.SPAWN_ELEMENT_CONSUME_ENERGY, _iconEnergy.WorldPosition);
                if (!IsAwake) World.Sounds.Play("sfx_mergeMode_common_beginCooltime");
                if (FindReasonToStop(lacked) is { } reason) StopFor(reason);
                if (!IsHeld) Tapped?.Invoke();
                break;
            case ProtocolErrorCode.NotEnoughEnergy:
                Stop(static () =>
                {
                    if (!Global.MergePlay.PointAtEnergy()) AEnergyOffer.Show();
                });
                break;
            case ProtocolErrorCode.EnergyCooltime:
                RefuseAtRest();
                break;
            case ProtocolErrorCode.FullMergeBoard:
                Stop(static () => Global.MergePlay.TellFullBoard());
                break;
            default:
                GetStuck();
                break;
        }
    }

    bool IsHeld => _unlockObject.Require<UIButton>().IsHeld;

    /// Holding it on leaves a good part of the lawn free, if any things merge there. Whoever holds it anew means more, as long as things can still be
    /// moved. Whoever taps then, or holds it once more, means the rest.
    string? DescribeRoom()
    {
        var free = MergeInfo.mergeBoardData.GetEmptyCellDataCount();
        if (_heldSince != World.Pointer.Press.Began) (_heldSince, _freeBefore) = (World.Pointer.Press.Began, free + 1);
        var left = Math.Max(MergeRules.CountCellsForThings(MergeInfo) / CellsForFreeOne, CellsToMoveIn);
        if (_freeBefore < left + Handful) left = CellsToMoveIn;
        return free == left && _freeBefore >= left + Handful && Global.MergePlay.HasPair
            ? StringDataManager.I.GetString("merge_board.nearly_full") : null;
    }

    /// A tap is over anyway. A hand that is held down has time to see what merges.
    void StopFor(string reason)
    {
        if (!IsHeld) ToastManager.I?.Show(reason);
        else Stop(() =>
        {
            Global.MergePlay.ShowRecommend(MergeRecommendType.Merge);
            ToastManager.I?.Show(reason);
        });
    }

    /// It brings no more for now, and says why.
    void Stop(Action tell)
    {
        GetStuck();
        StartRoutine(GoOnTelling(tell));
    }

    /// As long as the finger rests there: it waits for something. What opens over the island has words of its own.
    IEnumerator<Wait> GoOnTelling(Action tell)
    {
        var touch = World.Pointer.Press.Began;
        do
        {
            tell();
            yield return Wait.Seconds(SecondsOfWords);
        }
        while (World.Input.IsPointerDown && World.Pointer.Press.Began == touch && PopupManager.I?.GetStackCount() is not > 0);
    }

    void GetStuck()
    {
        _unlockObject.Require<UIButton>().LetGo();
        _stuck.Restart();
    }

    /// The box says that it rests, and what it costs to wake it.
    void RefuseAtRest()
    {
        GetStuck();
        _mergeElementInfo.SetInfo(0, _slotIndex, null);
    }

    /// The stars over it, or its bar.
    void OnBtnAbout() => _mergeElementInfo.SetInfo(0, _slotIndex, null);

    void OnBtnLocked()
    {
        _lockStuck.Restart();
        if (_openEpisodeID != 0)
            UIMsgModeless.Show(StringDataManager.I.GetString("common.unlocks_at_episode", _openEpisodeID), _lockObject, DirectionFlag.Top,
                $"UIMergeSpawnerInfoUnit.{_slotIndex}", PopupID.UnlockLevelTooltip);
    }
}
