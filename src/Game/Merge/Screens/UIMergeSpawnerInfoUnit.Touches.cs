namespace Fernwick;

/// What touches of a spawner bring, and when one that goes on brings no more.
public sealed partial class UIMergeSpawnerInfoUnit
{
    /// So many a finger that rests there leaves free.
    public const int CellsToMoveIn = 2;

    /// From one time that a resting finger hears why nothing comes to the next.
    const float SecondsOfWords = 3;

    /// Whoever hears that nobody needs what it brings has to notice that first. Touches that follow mean it, until there was a pause.
    const float NoticeSeconds = 1.2f, PauseSeconds = 8;

    /// If no building lacks what it brings, touches between these times mean it.
    double _meantFrom, _meantUntil;

    /// The touch that has held it last, whether what it has brought merges upwards just now, and the site that got enough before that.
    double _touch;
    bool _isMerging;
    uint _servedUID;

    /// There was plenty of energy when that touch began.
    bool _hasPlenty;

    /// So many things a tap brings from one that merges by itself, and so many with plenty of energy: as a rule they become one.
    const int Handful = 4, Armful = 16;
    const float SecondsBetweenThings = 0.08f;

    /// A tap goes on without the finger. So many things are still to come then, and there was so much energy before.
    bool _isBringing;
    Routine? _bringing;
    int _toBring, _energyBefore;

    /// The last thing in fog of which the player has heard here.
    uint _toldOfUID;

    /// It has brought something, and wasn't held.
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

    /// Until they have merged, or the next touch.
    IEnumerator<Wait> BringMany()
    {
        (_touch, _isMerging, _servedUID, _hasPlenty) = (World.Pointer.Press.Began, false, 0, HasPlentyOfEnergy);
        _energyBefore = Global.Player!.GetEnergy();
        _toBring = Math.Clamp(_energyBefore, 1, _hasPlenty ? Armful : Handful);
        return GoOnBringing();
    }

    /// What a finger has brought that leaves before the lawn is full merges, too.
    IEnumerator<Wait> MergeWhenLetGo()
    {
        while (IsHeld) yield return Wait.NextFrame;
        (_isMerging, _toBring) = (true, 0);
        yield return Wait.For(GoOnBringing());
    }

    IEnumerator<Wait> GoOnBringing()
    {
        _isBringing = true;
        while (_isBringing && World.Pointer.Press.Began == _touch && CanMergeByItself(_hasPlenty))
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
            if (!IsMeant(reason)) return;
            _toBring = Math.Min(_toBring, 1);
        }
        var lacking = FindLacking();
        Global.MergePlay.SpawnElementByProtocol(_slotIndex, errorCode => OnSpawned(errorCode, lacking));
    }

    /// One that merges by itself does so when the lawn is full or a building has enough of its things. Then it brings more, or says why not.
    bool MergeOn(bool isEnough)
    {
        if (World.Pointer.Press.Began is var touch && touch != _touch)
            (_touch, _isMerging, _servedUID, _hasPlenty) = (touch, false, 0, HasPlentyOfEnergy);
        if (!_isMerging && !isEnough && MergeInfo.mergeBoardData.GetEmptyCellDataCount() > CellsToMoveIn) return false;
        _isMerging = MergesByItself && Global.MergePlay.MergeNextOf(Kinds);
        if (_isMerging) return true;
        var served = MergeInfo.GetMergeBaseElementData(_servedUID);
        _servedUID = 0;
        if (served is null) return false;
        StopFor(IslandProgress.DescribeServed(MergeInfo, served));
        return true;
    }

    /// What was plenty lasts until it is spent: nothing that merges by itself stops after the next few taps.
    static bool HasPlentyOfEnergy => Global.Notes is { isSpendingPlenty: true };

    static void NotePlenty()
    {
        if (Global.Player is not { } player) return;
        var isPlenty = player.Record.HasPlentyOfEnergy || HasPlentyOfEnergy && player.GetEnergy() > 0;
        if (isPlenty != HasPlentyOfEnergy) Global.ChangeNotes(notes => notes.isSpendingPlenty = isPlenty);
    }

    /// As long as it can grow, merging is up to the player, unless there is more energy than hands have time for. What speaks or opens over the
    /// island comes first.
    bool CanMergeByItself(bool hasPlenty) => (hasPlenty || Tables.IsFullyGrown(MergeInfo, Spawner!)) && !MergePlay.IsLessonShowing
        && PopupManager.I?.GetStackCount() is not > 0;

    bool MergesByItself => GoesOn && CanMergeByItself(_hasPlenty);

    int[] Kinds => [.. Tables.GetGroupsOfSpawner(Spawner!.GroupID)];

    /// Why whoever goes on may want no more just now.
    string? FindReasonToStop(HashSet<uint> lacked)
    {
        var served = FindServedSite(lacked);
        if (!MergesByItself || !Global.MergePlay.MergesOn(Kinds))
            return served is not null ? IslandProgress.DescribeServed(MergeInfo, served) : DescribeFog() ?? (GoesOn ? DescribeRoom() : null);
        if (served is not null) (_isMerging, _servedUID) = (true, served.UID);
        return served is null ? DescribeFog() : null;
    }

    /// Its buildings stand, and fog alone still waits for something. Each such thing is named once: whoever makes greater ones has made them in vain.
    string? DescribeFog()
    {
        if (Global.MergeHost.MergeRules.FindLastUse(MergeInfo, Spawner!) is not { } fogged || fogged.UID == _toldOfUID) return null;
        _toldOfUID = fogged.UID;
        return StringDataManager.I.GetString("merge_board.stall_for_cloud", MergeTitles.GetMergeElementName(MergeInfo.currentEpisodeID, fogged.ID));
    }

    /// No building wants what it brings, or all that any wants lies there already.
    string? DescribeNoNeed() => !_isOfUse ? StringDataManager.I.GetString("merge_board.stall_not_needed")
        : !MergePlay.IsLessonShowing && Global.MergeHost.MergeRules.FindServed(MergeInfo, Spawner!) is { } site
            ? IslandProgress.DescribeServed(MergeInfo, site) : null;

    /// Energy is dear. Whoever wants what nobody needs touches once more.
    bool IsMeant(string reason)
    {
        var now = World.Clock.Now;
        if (now > _meantUntil) _meantFrom = now + NoticeSeconds;
        _meantUntil = now + PauseSeconds;
        if (now >= _meantFrom) return true;
        Stop(() => ToastManager.I?.Show(reason));
        return false;
    }

    /// The sites that lack something that it brings.
    HashSet<uint> FindLacking() => MergeWish.FindLacking(MergeInfo, Kinds);

    /// The last thing has come that one of them lacked from here: nobody needs to go on spending energy for it.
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
                else if (!IsHeld) UIRisingNumber.ShowEnergy(MergeRules.SPAWN_ELEMENT_CONSUME_ENERGY, _iconEnergy.WorldPosition);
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

    /// What has come merges when nothing more does.
    void CountBrought()
    {
        _toBring = IsAwake ? _toBring - 1 : 0;
        if (_toBring > 0) return;
        _isMerging = true;
        UIRisingNumber.ShowEnergy(_energyBefore - Global.Player!.GetEnergy(), _iconEnergy.WorldPosition);
    }

    bool IsHeld => _unlockObject.Require<UIButton>().IsHeld;
    bool GoesOn => IsHeld || _isBringing;

    /// As long as things can still be moved, if any merge there. Whoever taps then, or holds it once more, means the rest.
    string? DescribeRoom() => MergeInfo.mergeBoardData.GetEmptyCellDataCount() == CellsToMoveIn && Global.MergePlay.HasPair
        ? StringDataManager.I.GetString("merge_board.nearly_full") : null;

    /// A tap is over anyway. A hand that is held down has time to see what merges: that is up to it now. A lesson says itself what to do.
    void StopFor(string reason)
    {
        _isBringing = false;
        if (!IsHeld) ToastManager.I?.Show(reason);
        else if (MergePlay.IsLessonShowing) GetStuck();
        else Stop(() => Global.MergePlay.CallToMerge(reason));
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
        _isBringing = false;
        _unlockObject.Require<UIButton>().LetGo();
        _stuck.Restart();
    }

    /// The box says that it rests, and what it costs to wake it.
    void RefuseAtRest()
    {
        GetStuck();
        OnBtnAbout();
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
