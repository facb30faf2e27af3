namespace Fernwick;

/// How a spawner grows, arrives and travels.
public sealed partial class UIMergeSpawnerInfoUnit
{
    public const string FullyGrown = "merge_board.stall_grown";

    const float GaugeSpeed = 1.2f, GaugeOffDelay = 0.5f;
    const float TravelSeconds = 0.45f, HopHeight = 54, HopSeconds = 0.16f, HopPause = 0.12f;

    /// It has learned enough, and its gauge fills for the last time: what it learns meanwhile would break that off.
    bool _isUpgrading;

    string _wordsOfGauge = "";

    public bool IsTravelling { get; private set; }

    /// What it has learned by a merge has arrived.
    public void ShowExp()
    {
        if (_isUpgrading || Spawner is not { } spawner) return;
        KeepGauge();
        if (GetExpPart(spawner) is var part && part < _expGauge.GetValue()) _expGauge.SetValue(part);
        else _expGauge.ShowGaugeMove(part, GaugeSpeed);
    }

    /// Once, to who has it before them for the first time, and a moment to read: as soon as the hand rests and nothing else is said.
    void TellOfGauge()
    {
        if (Global.Notes is not { hasSeenStallLearn: false } || !CanTell) return;
        Global.ChangeNotes(static notes => notes.hasSeenStallLearn = true);
        ToastManager.I!.Show(_wordsOfGauge = StringDataManager.I.GetString("merge_board.stall_learns", MergeTitles.GetMergeSpawnerName(Spawner!.ID)));
    }

    /// Once, too, to who has just seen it: as long as that lasts, it merges by itself although it can still grow.
    void TellOfPlenty()
    {
        if (Global.Notes is not { hasSeenPlentyOfEnergy: false } || !_hasPlenty || Tables.IsFullyGrown(MergeInfo, Spawner!)
            || !CanTell) return;
        Global.ChangeNotes(static notes => notes.hasSeenPlentyOfEnergy = true);
        ToastManager.I!.Show(StringDataManager.I.GetString("merge_board.stall_plenty"));
    }

    bool CanTell => _isOfUse && !World.Input.IsPointerDown && !MergePlay.IsLessonShowing && ToastManager.I is { IsShowing: false }
        && !_mergeElementInfo.Node.IsActive && PopupManager.I?.GetStackCount() is not > 0 && !UIManager.IsDimmerEnabled();

    /// What fills its gauge is on the way. The next stage, which the spawner has reached already, has learned nothing yet.
    public void AwaitUpgrade()
    {
        _isUpgrading = true;
        KeepGauge();
    }

    public void ShowUpgrade()
    {
        ToastManager.I?.TakeBack(_wordsOfGauge);
        AwaitUpgrade();
        _expGauge.ShowGaugeMove(1, GaugeSpeed, true, Appear);
    }

    /// Until it has moved, and a little longer.
    void KeepGauge() => _gaugeOffTime = World.Clock.Now + GaugeOffDelay + 1 / GaugeSpeed;

    /// Shows what stands there now, with a flourish.
    void Appear()
    {
        SetInfo();
        if (Spawner is { } spawner) StartRoutine(TellOfGrowth(DescribeGrowth(spawner)));
        World.Sounds.Play("sfx_mergeMode_spawner_upgrade");
        _spawn.Restart();
        Template.Get("Effect/Reward/particle_ui_getReward").Instantiate(World, Node);
    }

    /// Most players look at the board, and a hand that merges on covers what is said.
    IEnumerator<Wait> TellOfGrowth(string words)
    {
        while (World.Input.IsPointerDown) yield return Wait.NextFrame;
        ToastManager.I?.Show(words);
    }

    /// From its last stage on it merges by itself. Before, the best that it brings comes more often than it did, or for the first time.
    static string DescribeGrowth(MergeSpawnerUserData spawner)
    {
        if (Tables.IsFullyGrown(MergeInfo, spawner)) return StringDataManager.I.GetString(FullyGrown);
        var best = DataManager.I.GetElementSharesOfSpawner(spawner.ID)[^1].ID;
        var isNew = !DataManager.I.GetElementSharesOfSpawner(spawner.ID - 1).Exists(share => share.ID == best);
        return StringDataManager.I.GetString(isNew ? "merge_board.spawner_new" : "merge_board.spawner_grown",
            MergeTitles.GetMergeSpawnerName(spawner.ID), MergeTitles.GetMergeElementName(0, best));
    }

    /// It lay on the board as a thing, and comes to its place from there.
    public void ShowObtained(Vector2 from)
    {
        SetInfo();
        StartRoutine(ProcessTravel(from, null, "sfx_mergeMode_spawner_place"));
    }

    /// With a hop for each stage, down to the first.
    public IEnumerator<Wait> ProcessStepDown(MergeSpawnerUserData spawner)
    {
        IsTravelling = true;
        try
        {
            HideState();
            _iconSpawner.SetSpawner(spawner.ID);
            var rows = Tables.GetSpawnerDataListOf(spawner.GroupID) ?? [];
            for (var stage = rows.FindIndex(row => row.ID == spawner.ID) - 1; stage >= 0; stage--)
            {
                World.Sounds.Play("sfx_mergeMode_spawner_jumpToMove");
                yield return _unlockObject.MoveTo(new(0, HopHeight), HopSeconds).Ease(Ease.OutQuad);
                _iconSpawner.SetSpawner(rows[stage].ID);
                yield return _unlockObject.MoveTo(Vector2.Zero, HopSeconds).Ease(Ease.InQuad);
                _spawn.Restart();
                yield return Wait.Seconds(HopPause);
            }
        }
        finally
        {
            IsTravelling = false;
        }
    }

    public IEnumerator<Wait> ProcessMoveToShip(Vector2 ship) => ProcessTravel(null, ship, "sfx_mergeMode_spawner_loadToShip");
    public IEnumerator<Wait> ProcessMoveFromShip(Vector2 ship) => ProcessTravel(ship, null, "sfx_mergeMode_spawner_place");

    /// Without a point, its place in the bar is meant.
    IEnumerator<Wait> ProcessTravel(Vector2? from, Vector2? to, string sound)
    {
        IsTravelling = true;
        try
        {
            HideState();
            _unlockObject.Active = true;
            if (from is { } start) _unlockObject.WorldPosition = start;
            else World.Sounds.Play("sfx_mergeMode_spawner_jumpToMove");
            yield return to is { } end
                ? _unlockObject.MoveWorldTo(end, TravelSeconds).Ease(Ease.InOutQuad)
                : _unlockObject.MoveTo(Vector2.Zero, TravelSeconds).Ease(Ease.OutQuad);
            World.Sounds.Play(sound);
            if (to is not null) _unlockObject.Active = false;
            else _spawn.Restart();
        }
        finally
        {
            IsTravelling = false;
        }
    }
}

public sealed partial class PlayerNotes
{
    /// The player has been told why a gauge fills over a stall.
    public bool hasSeenStallLearn;

    /// And that plenty of energy makes every stall merge by itself.
    public bool hasSeenPlentyOfEnergy;

    /// There was plenty of energy, and some of it is left.
    public bool isSpendingPlenty;
}
