namespace Fernwick;

/// <summary>Makes things while a spawner is tapped or held. The spawner also merges these things by itself if it is in its last stage,
/// or while there is plenty of energy.</summary>
public sealed partial class UIMergeSpawnerInfoUnit
{
    /// <summary>Number of things that one tap makes if the spawner merges by itself. `ThingsPerTapWithPlenty` is used while there is plenty of
    /// energy. Usually all these things merge into one.</summary>
    const int ThingsPerTap = 4, ThingsPerTapWithPlenty = 16;
    const float SecondsBetweenThings = 0.08f;

    /// <summary>State of one touch. The spawner makes things until there are enough or the board is full, and then merges them.</summary>
    sealed class Touch(double began, bool hasPlenty)
    {
        public readonly double Began = began;

        /// <summary>True if there was plenty of energy when the touch began.</summary>
        public readonly bool HasPlenty = hasPlenty;

        /// <summary>True while the spawner makes and merges things although no finger touches it, after a tap or after it was held.</summary>
        public bool GoesOnAlone;

        /// <summary>`ThingsToMake`: number of things that the spawner must still make after a tap.
        /// `EnergyBefore`: the player's energy before the tap.</summary>
        public int ThingsToMake, EnergyBefore;

        /// <summary>True while things merge, false while they are made.</summary>
        public bool IsMerging;

        /// <summary>UID of the building site that has enough things since this touch, or 0.
        /// The message about that comes when everything has merged.</summary>
        public uint ServedUID;
    }

    Touch _touch = new(0, hasPlenty: false);
    Routine? _goingOn;

    /// <summary>Raised when a tap has made something. Holding the spawner doesn't raise it.</summary>
    public event Action? Tapped;

    bool IsHeld => _unlockObject.Require<UIButton>().IsHeld;
    bool GoesOn => IsHeld || _touch.GoesOnAlone;

    /// <summary>Called for a tap, and again and again while the spawner is held.</summary>
    public void OnBtnSpawn()
    {
        _goingOn?.Stop();
        _touch.GoesOnAlone = false;
        if (Spawner is null) return;
        if (IsHeld || !CanMergeByItself(HasPlentyOfEnergy)) MergeOrMake();
        else _goingOn = StartRoutine(MakeSeveral());
        if (IsHeld && MergesByItself) _goingOn = StartRoutine(MergeWhenLetGo());
    }

    /// <summary>Makes several things after one tap, and merges them. Stops at the next touch.</summary>
    IEnumerator<Wait> MakeSeveral()
    {
        var energy = Global.Player!.GetEnergy();
        _touch = new(World.Pointer.Press.Began, HasPlentyOfEnergy) { EnergyBefore = energy };
        _touch.ThingsToMake = Math.Clamp(energy, 1, _touch.HasPlenty ? ThingsPerTapWithPlenty : ThingsPerTap);
        return GoOnAlone();
    }

    /// <summary>Merges the things of a held spawner after the finger was lifted, even if the board isn't full.</summary>
    IEnumerator<Wait> MergeWhenLetGo()
    {
        while (IsHeld) yield return Wait.NextFrame;
        (_touch.IsMerging, _touch.ThingsToMake) = (true, 0);
        yield return Wait.For(GoOnAlone());
    }

    IEnumerator<Wait> GoOnAlone()
    {
        _touch.GoesOnAlone = true;
        while (_touch.GoesOnAlone && World.Pointer.Press.Began == _touch.Began && CanMergeByItself(_touch.HasPlenty))
        {
            MergeOrMake();
            yield return Wait.Seconds(SecondsBetweenThings);
        }
        _touch.GoesOnAlone = false;
        TellOfPlenty();
    }

    /// <summary>Does the next step: merges some things, or makes another one.
    /// If the spawner rests or no building needs its things, tells the player instead.</summary>
    void MergeOrMake()
    {
        var reason = DescribeNoNeed();
        if (GoesOn && Merge(isEnough: reason is not null)) return;
        if (_touch is { GoesOnAlone: true, ThingsToMake: 0 })
        {
            _touch.GoesOnAlone = false;
            return;
        }
        if (!IsAwake)
        {
            RefuseAtRest();
            return;
        }
        if (reason is not null)
        {
            if (!IsConfirmed(reason)) return;
            _touch.ThingsToMake = Math.Min(_touch.ThingsToMake, 1);
        }
        var lacking = FindLacking();
        Global.MergePlay.SpawnElementByProtocol(_slotIndex, errorCode => OnSpawned(errorCode, lacking));
    }

    /// <summary>Merges things if the board is full or a building has enough.
    /// Returns false if the spawner should make the next thing instead.</summary>
    bool Merge(bool isEnough)
    {
        if (World.Pointer.Press.Began != _touch.Began) _touch = new(World.Pointer.Press.Began, HasPlentyOfEnergy);
        if (!_touch.IsMerging && !isEnough && MergeInfo.mergeBoardData.GetEmptyCellDataCount() > CellsToMoveIn) return false;
        _touch.IsMerging = MergesByItself && Global.MergePlay.MergeNextOf(Groups);
        if (_touch.IsMerging) return true;
        var served = MergeInfo.GetMergeBaseElementData(_touch.ServedUID);
        _touch.ServedUID = 0;
        if (served is null) return false;
        StopFor(IslandProgress.DescribeServed(MergeInfo, served));
        return true;
    }

    /// <summary>Called after the spawner has made a thing, or was refused. `lacked`: sites that lacked something before.</summary>
    void OnSpawned(ProtocolErrorCode errorCode, HashSet<uint> lacked)
    {
        _mergeElementInfo.Close(true);
        switch (errorCode)
        {
            case ProtocolErrorCode.Success:
                _spawn.Restart();
                if (_touch.GoesOnAlone) CountMade();
                else if (!IsHeld) UIRisingNumber.ShowEnergy(MergeRules.SpawnElementConsumeEnergy, _iconEnergy.WorldPosition);
                if (!IsAwake) World.Sounds.Play("sfx_mergeMode_common_beginCooltime");
                if (FindReasonToStop(lacked) is { } reason) StopFor(reason);
                if (!GoesOn) Tapped?.Invoke();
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
                StopAndShake();
                break;
        }
    }

    /// <summary>Counts a thing that was made after a tap. When this was the last one, lets all of them merge.</summary>
    void CountMade()
    {
        _touch.ThingsToMake = IsAwake ? _touch.ThingsToMake - 1 : 0;
        if (_touch.ThingsToMake > 0) return;
        _touch.IsMerging = true;
        UIRisingNumber.ShowEnergy(_touch.EnergyBefore - Global.Player!.GetEnergy(), _iconEnergy.WorldPosition);
    }

    // ---- merges by the spawner itself

    int[] Groups => [.. Tables.GetGroupsOfSpawner(Spawner!.GroupID)];

    bool MergesByItself => GoesOn && CanMergeByItself(_touch.HasPlenty);

    /// <summary>True if the spawner may merge by itself: in its last stage or with plenty of energy,
    /// but not during a lesson or while a popup is open.</summary>
    bool CanMergeByItself(bool hasPlenty) => (hasPlenty || Tables.IsFullyGrown(MergeInfo, Spawner!)) && !MergePlay.IsLessonShowing
        && PopupManager.I?.GetStackCount() is not > 0;

    /// <summary>True from the moment at which there is plenty of energy until all of it is spent.
    /// Otherwise merging would stop after a few taps.</summary>
    static bool HasPlentyOfEnergy => Global.Notes is { isSpendingPlenty: true };

    static void NotePlenty()
    {
        if (Global.Player is not { } player) return;
        var isPlenty = player.Record.HasPlentyOfEnergy || HasPlentyOfEnergy && player.GetEnergy() > 0;
        if (isPlenty != HasPlentyOfEnergy) Global.ChangeNotes(notes => notes.isSpendingPlenty = isPlenty);
    }

    // ---- touches of the stars, the gauge and the lock

    /// <summary>Called by a touch of the stars over the spawner, or of its gauge.</summary>
    void OnBtnAbout() => _mergeElementInfo.SetInfo(0, _slotIndex, null);

    void OnBtnLocked()
    {
        _lockStuck.Restart();
        if (_openEpisodeID != 0)
            UIMsgModeless.Show(StringDataManager.I.GetString("common.unlocks_at_episode", _openEpisodeID), _lockObject, DirectionFlag.Top,
                $"UIMergeSpawnerInfoUnit.{_slotIndex}", PopupID.UnlockLevelTooltip);
    }
}
