namespace Fernwick;

/// <summary>A place in the bar of spawners: locked, empty, or with a spawner that works or rests.</summary>
public sealed partial class UIMergeSpawnerInfoUnit : Component
{
    /// <summary>Number of steps in which the ring fills during a rest. Nobody would see smaller steps.</summary>
    const int RestSteps = 120;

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

    /// <summary>True while a building, or an element in fog, needs things of this spawner.</summary>
    bool _isOfUse;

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
        // Don't lock the slots of later islands while an old island is built again: they are only empty.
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

    /// <summary>Changes only what is different, because this runs in each frame.</summary>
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
            || _mergeElementInfo.IsAboutSpawner(_slotIndex) && !Tables.IsFullyGrown(MergeInfo, spawner);
        if (isNearlyGrown) TellOfGauge();
        NotePlenty();
        _named.Active = _mergeElementInfo.NamedSlots.Contains(_slotIndex);
    }

    static string ToTime(long seconds) =>
        seconds < 3600 ? $"{seconds / 60:00}:{seconds % 60:00}" : $"{seconds / 3600}:{seconds / 60 % 60:00}:{seconds % 60:00}";

    static float GetExpPart(MergeSpawnerUserData spawner) =>
        DataManager.I.GetMergeSpawnerData(spawner.ID) is { demandExp: > 0 and var demand } ? Math.Min((float)spawner.curExp / demand, 1) : 0;

    bool IsNearlyGrown(MergeSpawnerUserData spawner)
    {
        var shares = ConstDataManager.I.Data.alwaysActivateSpawnerExpGaugePermyriadArray;
        return _slotIndex < shares.Length && GetExpPart(spawner) is < 1 and var part && part * 10000 >= shares[_slotIndex]
            && !Tables.IsFullyGrown(MergeInfo, spawner);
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
}
