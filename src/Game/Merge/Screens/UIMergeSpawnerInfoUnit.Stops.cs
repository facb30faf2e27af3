namespace Fernwick;

/// <summary>Stops a spawner when no building needs more of its things or the board is full, and tells the player why.</summary>
public sealed partial class UIMergeSpawnerInfoUnit
{
    /// <summary>Number of free cells at which a held spawner stops once, so that the player still has room to move things.</summary>
    public const int CellsToMoveIn = 2;

    /// <summary>Seconds between two messages while the finger stays down.</summary>
    const float SecondsBetweenMessages = 3;

    /// <summary>`NoticeSeconds`: seconds in which touches only show the message that no building needs more things. Later touches make things again.
    /// `PauseSeconds`: seconds without a touch after which the message comes first again.</summary>
    const float NoticeSeconds = 1.2f, PauseSeconds = 8;

    /// <summary>Between these times a touch works although no building needs the things: the player has read the message and touches again.</summary>
    double _confirmedFrom, _confirmedUntil;

    /// <summary>UID of the last element in fog that a message of this spawner has named.</summary>
    uint _namedFogUID;

    // ---- reasons

    /// <summary>Returns the message with which the spawner should stop after making a thing, or null.
    /// `lacked`: sites that lacked something before this thing was made.</summary>
    string? FindReasonToStop(HashSet<uint> lacked)
    {
        var served = FindServedSite(lacked);
        if (!MergesByItself || !Global.MergePlay.MergesOn(Groups))
            return served is not null ? IslandProgress.DescribeServed(MergeInfo, served) : DescribeFog() ?? (GoesOn ? DescribeRoom() : null);
        if (served is null) return DescribeFog();
        // The spawner stops only after everything has merged. `Merge` then says that the site `served` needs no more of its things.
        (_touch.IsMerging, _touch.ServedUID) = (true, served.UID);
        return null;
    }

    /// <summary>Returns the sites that lack things of this spawner.</summary>
    HashSet<uint> FindLacking() => MergeWish.FindLacking(MergeInfo, Groups);

    /// <summary>Returns a site that has just got the last thing that it lacked from this spawner, or null.</summary>
    MergeBaseElementData? FindServedSite(HashSet<uint> lacked)
    {
        lacked.ExceptWith(FindLacking());
        return lacked.Count == 0 || MergePlay.IsLessonShowing ? null : MergeInfo.GetMergeBaseElementData(lacked.First());
    }

    /// <summary>Returns a message if only an element in fog still needs this spawner; otherwise null. Tells of each such element once, so that the
    /// player keeps a thing to merge with it.</summary>
    string? DescribeFog()
    {
        if (Global.MergeHost.MergeRules.FindLastUse(MergeInfo, Spawner!) is not { } fogged || fogged.UID == _namedFogUID) return null;
        _namedFogUID = fogged.UID;
        return StringDataManager.I.GetString("merge_board.stall_for_cloud", MergeTitles.GetMergeElementName(MergeInfo.currentEpisodeID, fogged.ID));
    }

    /// <summary>Returns a message if only `CellsToMoveIn` cells are free and the board has things to merge; otherwise null.
    /// Another touch fills these cells, too.</summary>
    string? DescribeRoom() => MergeInfo.mergeBoardData.GetEmptyCellDataCount() == CellsToMoveIn && Global.MergePlay.HasPair
        ? StringDataManager.I.GetString("merge_board.nearly_full") : null;

    /// <summary>Returns a message if no building needs more things of this spawner, or null.</summary>
    string? DescribeNoNeed() => !_isOfUse ? StringDataManager.I.GetString("merge_board.stall_not_needed")
        : !MergePlay.IsLessonShowing && Global.MergeHost.MergeRules.FindServed(MergeInfo, Spawner!) is { } site
            ? IslandProgress.DescribeServed(MergeInfo, site) : null;

    /// <summary>Returns false and shows the message, until the player touches the spawner again after reading it.
    /// This way, no energy is wasted by mistake.</summary>
    bool IsConfirmed(string reason)
    {
        var now = World.Clock.Now;
        if (now > _confirmedUntil) _confirmedFrom = now + NoticeSeconds;
        _confirmedUntil = now + PauseSeconds;
        if (now >= _confirmedFrom) return true;
        Stop(() => ToastManager.I?.Show(reason));
        return false;
    }

    // ---- stopping

    /// <summary>Shows the message after a tap. Stops a held spawner, and also highlights things that can merge;
    /// during a lesson, a held spawner only shakes.</summary>
    void StopFor(string reason)
    {
        _touch.GoesOnAlone = false;
        if (!IsHeld) ToastManager.I?.Show(reason);
        else if (MergePlay.IsLessonShowing) StopAndShake();
        else Stop(() => Global.MergePlay.CallToMerge(reason));
    }

    /// <summary>Stops making things, shakes the spawner, and shows a message.</summary>
    void Stop(Action tell)
    {
        StopAndShake();
        StartRoutine(RepeatMessage(tell));
    }

    /// <summary>Repeats the message as long as the finger stays down and no popup is open.</summary>
    IEnumerator<Wait> RepeatMessage(Action tell)
    {
        var touch = World.Pointer.Press.Began;
        do
        {
            tell();
            yield return Wait.Seconds(SecondsBetweenMessages);
        }
        while (World.Input.IsPointerDown && World.Pointer.Press.Began == touch && PopupManager.I?.GetStackCount() is not > 0);
    }

    void StopAndShake()
    {
        _touch.GoesOnAlone = false;
        _unlockObject.Require<UIButton>().LetGo();
        _stuck.Restart();
    }

    /// <summary>Called for a touch of a resting spawner. Opens the box that tells how long the spawner rests and what it costs to end that.</summary>
    void RefuseAtRest()
    {
        StopAndShake();
        OnBtnAbout();
    }
}
