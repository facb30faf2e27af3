namespace Fernwick;

/// Makes things while a spawner is tapped or held, and stops when no more are needed.
public sealed partial class UIMergeSpawnerInfoUnit
{
    /// Free cells at which a held spawner stops for the first time, so that things can still be moved.
    public const int CellsToMoveIn = 2;

    /// Seconds until a finger that stays down sees the message again.
    const float SecondsBetweenMessages = 3;

    /// Seconds in which touches only show that nobody needs more things, and seconds of pause after which that message comes again.
    const float NoticeSeconds = 1.2f, PauseSeconds = 8;

    /// Between these times a touch makes things even if nobody needs them, because the player has seen the message.
    double _confirmedFrom, _confirmedUntil;

    /// Start of the touch that is being handled, whether its things are merging now, and the site that has got enough from them.
    double _touchBegan;
    bool _isMerging;
    uint _servedUID;

    /// True if there was plenty of energy when this touch began.
    bool _hasPlenty;

    /// Things that a tap makes if the spawner merges by itself, without and with plenty of energy. Usually they merge into one.
    const int ThingsPerTap = 4, ThingsPerTapWithPlenty = 16;
    const float SecondsBetweenThings = 0.08f;

    /// True while things come without the finger. `_toBring` are still to come, and `_energyBefore` was there at the beginning.
    bool _isBringing;
    Routine? _bringing;
    int _toBring, _energyBefore;

    /// The last element in fog that a message has named here.
    uint _namedFogUID;

    /// Raised when a tap has made something. Holding the spawner doesn't raise it.
    public event Action? Tapped;

    public void OnBtnSpawn()
    {
        _bringing?.Stop();
        _isBringing = false;
        if (Spawner is null) return;
        if (IsHeld || !CanMergeByItself(HasPlentyOfEnergy)) Bring();
        else _bringing = StartRoutine(BringMany());
        if (IsHeld && MergesByItself) _bringing = StartRoutine(MergeWhenLetGo());
    }

    /// Makes several things after one tap, and merges them. A new touch ends this.
    IEnumerator<Wait> BringMany()
    {
        (_touchBegan, _isMerging, _servedUID, _hasPlenty) = (World.Pointer.Press.Began, false, 0, HasPlentyOfEnergy);
        _energyBefore = Global.Player!.GetEnergy();
        _toBring = Math.Clamp(_energyBefore, 1, _hasPlenty ? ThingsPerTapWithPlenty : ThingsPerTap);
        return GoOnBringing();
    }

    /// Merges the things of a held spawner after the finger was lifted, even if the board isn't full.
    IEnumerator<Wait> MergeWhenLetGo()
    {
        while (IsHeld) yield return Wait.NextFrame;
        (_isMerging, _toBring) = (true, 0);
        yield return Wait.For(GoOnBringing());
    }

    IEnumerator<Wait> GoOnBringing()
    {
        _isBringing = true;
        while (_isBringing && World.Pointer.Press.Began == _touchBegan && CanMergeByItself(_hasPlenty))
        {
            Bring();
            yield return Wait.Seconds(SecondsBetweenThings);
        }
        _isBringing = false;
        TellOfPlenty();
    }

    void Bring()
    {
        var reason = DescribeNoNeed();
        if (GoesOn && MergeOn(reason is not null)) return;
        if (_isBringing && _toBring == 0)
        {
            _isBringing = false;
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
            _toBring = Math.Min(_toBring, 1);
        }
        var lacking = FindLacking();
        Global.MergePlay.SpawnElementByProtocol(_slotIndex, errorCode => OnSpawned(errorCode, lacking));
    }

    /// Merges things if the board is full or a building has enough. Returns false if the spawner should make the next thing instead.
    bool MergeOn(bool isEnough)
    {
        if (World.Pointer.Press.Began is var touch && touch != _touchBegan)
            (_touchBegan, _isMerging, _servedUID, _hasPlenty) = (touch, false, 0, HasPlentyOfEnergy);
        if (!_isMerging && !isEnough && MergeInfo.mergeBoardData.GetEmptyCellDataCount() > CellsToMoveIn) return false;
        _isMerging = MergesByItself && Global.MergePlay.MergeNextOf(Kinds);
        if (_isMerging) return true;
        var served = MergeInfo.GetMergeBaseElementData(_servedUID);
        _servedUID = 0;
        if (served is null) return false;
        StopFor(IslandProgress.DescribeServed(MergeInfo, served));
        return true;
    }

    /// True until all of that energy is spent. Otherwise merging would stop after a few taps.
    static bool HasPlentyOfEnergy => Global.Notes is { isSpendingPlenty: true };

    static void NotePlenty()
    {
        if (Global.Player is not { } player) return;
        var isPlenty = player.Record.HasPlentyOfEnergy || HasPlentyOfEnergy && player.GetEnergy() > 0;
        if (isPlenty != HasPlentyOfEnergy) Global.ChangeNotes(notes => notes.isSpendingPlenty = isPlenty);
    }

    /// True in the spawner's last stage, or with plenty of energy. A lesson or a popup prevents it.
    bool CanMergeByItself(bool hasPlenty) => (hasPlenty || Tables.IsFullyGrown(MergeInfo, Spawner!)) && !MergePlay.IsLessonShowing
        && PopupManager.I?.GetStackCount() is not > 0;

    bool MergesByItself => GoesOn && CanMergeByItself(_hasPlenty);

    int[] Kinds => [.. Tables.GetGroupsOfSpawner(Spawner!.GroupID)];

    /// Returns the message with which a spawner should stop now, or null.
    string? FindReasonToStop(HashSet<uint> lacked)
    {
        var served = FindServedSite(lacked);
        if (!MergesByItself || !Global.MergePlay.MergesOn(Kinds))
            return served is not null ? IslandProgress.DescribeServed(MergeInfo, served) : DescribeFog() ?? (GoesOn ? DescribeRoom() : null);
        if (served is not null) (_isMerging, _servedUID) = (true, served.UID);
        return served is null ? DescribeFog() : null;
    }

    /// Returns a message if only an element in fog still needs this spawner. Each element is named once, before the player makes things that are too
    /// large for it.
    string? DescribeFog()
    {
        if (Global.MergeHost.MergeRules.FindLastUse(MergeInfo, Spawner!) is not { } fogged || fogged.UID == _namedFogUID) return null;
        _namedFogUID = fogged.UID;
        return StringDataManager.I.GetString("merge_board.stall_for_cloud", MergeTitles.GetMergeElementName(MergeInfo.currentEpisodeID, fogged.ID));
    }

    /// Returns a message if no building needs more things of this spawner, or null.
    string? DescribeNoNeed() => !_isOfUse ? StringDataManager.I.GetString("merge_board.stall_not_needed")
        : !MergePlay.IsLessonShowing && Global.MergeHost.MergeRules.FindServed(MergeInfo, Spawner!) is { } site
            ? IslandProgress.DescribeServed(MergeInfo, site) : null;

    /// Shows the message and returns false, until the player touches the spawner again after reading it. So no energy is wasted by mistake.
    bool IsConfirmed(string reason)
    {
        var now = World.Clock.Now;
        if (now > _confirmedUntil) _confirmedFrom = now + NoticeSeconds;
        _confirmedUntil = now + PauseSeconds;
        if (now >= _confirmedFrom) return true;
        Stop(() => ToastManager.I?.Show(reason));
        return false;
    }

    /// Returns the sites that lack things of this spawner.
    HashSet<uint> FindLacking() => MergeWish.FindLacking(MergeInfo, Kinds);

    /// Returns a site that has just got the last thing that it lacked from this spawner, or null. `lacked`: sites that lacked something before.
    MergeBaseElementData? FindServedSite(HashSet<uint> lacked)
    {
        lacked.ExceptWith(FindLacking());
        return lacked.Count == 0 || MergePlay.IsLessonShowing ? null : MergeInfo.GetMergeBaseElementData(lacked.First());
    }

    void OnSpawned(ProtocolErrorCode errorCode, HashSet<uint> lacked)
    {
        _mergeElementInfo.Close(true);
        switch (errorCode)
        {
            case ProtocolErrorCode.Success:
                _spawn.Restart();
                if (_isBringing) CountBrought();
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
                GetStuck();
                break;
        }
    }

    /// Counts a thing that has come. After the last one they merge.
    void CountBrought()
    {
        _toBring = IsAwake ? _toBring - 1 : 0;
        if (_toBring > 0) return;
        _isMerging = true;
        UIRisingNumber.ShowEnergy(_energyBefore - Global.Player!.GetEnergy(), _iconEnergy.WorldPosition);
    }

    bool IsHeld => _unlockObject.Require<UIButton>().IsHeld;
    bool GoesOn => IsHeld || _isBringing;

    /// Returns a message if only `CellsToMoveIn` cells are free and something can merge there. Another touch fills these cells, too.
    string? DescribeRoom() => MergeInfo.mergeBoardData.GetEmptyCellDataCount() == CellsToMoveIn && Global.MergePlay.HasPair
        ? StringDataManager.I.GetString("merge_board.nearly_full") : null;

    /// Ends a tap with a message. For a held spawner, also highlights what can merge. During a lesson there is no message.
    void StopFor(string reason)
    {
        _isBringing = false;
        if (!IsHeld) ToastManager.I?.Show(reason);
        else if (MergePlay.IsLessonShowing) GetStuck();
        else Stop(() => Global.MergePlay.CallToMerge(reason));
    }

    /// Stops making things, shakes the spawner, and shows a message.
    void Stop(Action tell)
    {
        GetStuck();
        StartRoutine(GoOnTelling(tell));
    }

    /// Repeats the message as long as the finger stays down and no popup is open.
    IEnumerator<Wait> GoOnTelling(Action tell)
    {
        var touch = World.Pointer.Press.Began;
        do
        {
            tell();
            yield return Wait.Seconds(SecondsBetweenMessages);
        }
        while (World.Input.IsPointerDown && World.Pointer.Press.Began == touch && PopupManager.I?.GetStackCount() is not > 0);
    }

    void GetStuck()
    {
        _isBringing = false;
        _unlockObject.Require<UIButton>().LetGo();
        _stuck.Restart();
    }

    /// Opens the box, which says that the spawner rests and what it costs to wake it.
    void RefuseAtRest()
    {
        GetStuck();
        OnBtnAbout();
    }

    /// Called by a touch of the stars over the spawner, or of its gauge.
    void OnBtnAbout() => _mergeElementInfo.SetInfo(0, _slotIndex, null);

    void OnBtnLocked()
    {
        _lockStuck.Restart();
        if (_openEpisodeID != 0)
            UIMsgModeless.Show(StringDataManager.I.GetString("common.unlocks_at_episode", _openEpisodeID), _lockObject, DirectionFlag.Top,
                $"UIMergeSpawnerInfoUnit.{_slotIndex}", PopupID.UnlockLevelTooltip);
    }
}
