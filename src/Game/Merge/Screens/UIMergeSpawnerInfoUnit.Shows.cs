namespace Fernwick;

/// <summary>Animations and messages of a spawner that grows, arrives or travels.</summary>
public sealed partial class UIMergeSpawnerInfoUnit
{
    public const string FullyGrown = "merge_board.stall_grown";

    const float GaugeSpeed = 1.2f, GaugeOffDelay = 0.5f;
    const float TravelSeconds = 0.45f, HopHeight = 54, HopSeconds = 0.16f, HopPause = 0.12f;

    /// <summary>True while the gauge fills up because the spawner has reached a new stage.
    /// Further experience must not interrupt that animation.</summary>
    bool _isUpgrading;

    string _wordsOfGauge = "";

    public bool IsTravelling { get; private set; }

    /// <summary>Called when the experience of a merge has arrived.</summary>
    public void ShowExp()
    {
        if (_isUpgrading || Spawner is not { } spawner) return;
        KeepGauge();
        if (GetExpPart(spawner) is var part && part < _expGauge.GetValue()) _expGauge.SetValue(part);
        else _expGauge.ShowGaugeMove(part, GaugeSpeed);
    }

    /// <summary>Explains the gauge when the player sees it for the first time. Waits while there is a touch or another message.</summary>
    void TellOfGauge()
    {
        if (Global.Notes is not { hasSeenStallLearn: false } || !CanTell) return;
        Global.ChangeNotes(static notes => notes.hasSeenStallLearn = true);
        ToastManager.I!.Show(_wordsOfGauge = StringDataManager.I.GetString("merge_board.stall_learns", MergeTitles.GetMergeSpawnerName(Spawner!.ID)));
    }

    /// <summary>Explains once that spawners merge by themselves while there is plenty of energy, even if they can still grow.</summary>
    void TellOfPlenty()
    {
        if (Global.Notes is not { hasSeenPlentyOfEnergy: false } || !_touch.HasPlenty || Tables.IsFullyGrown(MergeInfo, Spawner!)
            || !CanTell) return;
        Global.ChangeNotes(static notes => notes.hasSeenPlentyOfEnergy = true);
        ToastManager.I!.Show(StringDataManager.I.GetString("merge_board.stall_plenty"));
    }

    bool CanTell => _isOfUse && !World.Input.IsPointerDown && !MergePlay.IsLessonShowing && ToastManager.I is { IsShowing: false }
        && !_mergeElementInfo.Node.IsActive && PopupManager.I?.GetStackCount() is not > 0 && !UIManager.IsDimmerEnabled();

    /// <summary>Called when the experience for a new stage is on its way to the spawner.
    /// The record has the new stage already, so the gauge can't show the record now.</summary>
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

    /// <summary>Keeps the gauge visible until it has moved, and a little longer.</summary>
    void KeepGauge() => _gaugeOffTime = World.Clock.Now + GaugeOffDelay + 1 / GaugeSpeed;

    /// <summary>Shows the new stage, with effects.</summary>
    void Appear()
    {
        SetInfo();
        if (Spawner is { } spawner) StartRoutine(TellOfGrowth(DescribeGrowth(spawner)));
        World.Sounds.Play("sfx_mergeMode_spawner_upgrade");
        _spawn.Restart();
        Template.Get("Effect/Reward/particle_ui_getReward").Instantiate(World, Node);
    }

    /// <summary>Shows the message when the finger is lifted, because players who are still merging would miss it.</summary>
    IEnumerator<Wait> TellOfGrowth(string words)
    {
        while (World.Input.IsPointerDown) yield return Wait.NextFrame;
        ToastManager.I?.Show(words);
    }

    /// <summary>Describes the new stage: in the last one, the spawner merges by itself;
    /// in any other, its best thing comes more often, or for the first time.</summary>
    static string DescribeGrowth(MergeSpawnerUserData spawner)
    {
        if (Tables.IsFullyGrown(MergeInfo, spawner)) return StringDataManager.I.GetString(FullyGrown);
        var best = DataManager.I.GetElementSharesOfSpawner(spawner.ID)[^1].ID;
        var isNew = !DataManager.I.GetElementSharesOfSpawner(spawner.ID - 1).Exists(share => share.ID == best);
        return StringDataManager.I.GetString(isNew ? "merge_board.spawner_new" : "merge_board.spawner_grown",
            MergeTitles.GetMergeSpawnerName(spawner.ID), MergeTitles.GetMergeElementName(0, best));
    }

    /// <summary>Moves a new spawner from the board to its slot.</summary>
    public void ShowObtained(Vector2 from)
    {
        SetInfo();
        StartRoutine(ProcessTravel(from, null, "sfx_mergeMode_spawner_place"));
    }

    /// <summary>Takes the spawner back to its first stage, with a jump for each stage.</summary>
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

    /// <summary>Moves the spawner from one place to another. `from` or `to` is null if it means the spawner's own slot.</summary>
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
    /// <summary>True once the player was told what the gauge over a spawner means.</summary>
    public bool hasSeenStallLearn;

    /// <summary>True once the player was told that spawners merge by themselves while there is plenty of energy.</summary>
    public bool hasSeenPlentyOfEnergy;

    /// <summary>True from the moment at which there is plenty of energy until all of it is spent.</summary>
    public bool isSpendingPlenty;
}
