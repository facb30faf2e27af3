namespace Fernwick;

/// <summary>Tells the player after a win what is now unlocked at the fair or for the next levels.
/// If nothing is, names the task or event that the win has completed.</summary>
public sealed class UIOpeningNews : Component
{
    Image _icon = null!;
    Text _words = null!;

    /// <summary>True if a tap leads to the fair, which says more about the news.</summary>
    bool _leadsToFair;

    /// <summary>`done`: the task or event that the level has completed, or null. Its news are shown before the news of the league.
    /// If something was unlocked, only that is shown.</summary>
    public void SetInfo(PlayerView? before, PlayerView? after, ALevelProgress? done, Node league)
    {
        StopRoutines();
        var hasOpened = before is not null && after is not null && (TellFair(before, after) || TellStreak(before, after));
        Node.Active = hasOpened || done is not null;
        if (!hasOpened && done is not null)
        {
            (_leadsToFair, _icon.Picture, _words.Key) = (true, done.Icon, done.GetDoneTextID(after!));
            if (before is not null && after is not null) ShowAsker(done, before, after);
            if (league.Active) StartRoutine(ProcessMakeRoom(league));
        }
        league.Active &= !Node.Active;
    }

    /// <summary>Shows the portrait and the thanks of the visitor who has asked for the completed task, if there is such a visitor.</summary>
    void ShowAsker(ALevelProgress done, PlayerView before, PlayerView after)
    {
        if (done.Of(before) is { AskedBy: not "" and var asker }) _icon.Picture = Portraits.Of(asker);
        if (done.GetThanks(after) is { Length: > 0 } thanks) _words.Value = thanks;
    }

    /// <summary>Seconds until the text has appeared after the title.</summary>
    const float SecondsToCome = 1;

    IEnumerator<Wait> ProcessMakeRoom(Node league)
    {
        yield return Wait.Seconds(SecondsToCome + Reading.SecondsFor(_words.Value));
        league.Active = true;
        Node.Active = false;
    }

    bool TellFair(PlayerView before, PlayerView after)
    {
        var next = before.FindNextAttraction();
        var (nameID, icon, level) = before.FindComing(next);
        var isResting = next is not null && FairEvents.IsResting(after.Record, next.contentsOpenType);
        _leadsToFair = level > before.Level && level <= after.Level && !isResting;
        if (!_leadsToFair) return false;
        (_icon.Picture, _words.Value) = (icon, StringDataManager.I.GetString("result.opened", StringDataManager.I.GetString(nameID)));
        return true;
    }

    /// <summary>Announces the winning streak after the first win that counts for it. Returns false after all other wins.</summary>
    bool TellStreak(PlayerView before, PlayerView after)
    {
        if (before.Level != DataManager.I.GetContentsOpenLevel(ContentsOpenType.WinningStreak)
            || after.GetWinStreakCountForData(LevelCategory.Main) == 0) return false;
        (_icon.Picture, _words.Value) = (Picture.Get("skills/lantern_gold"), StringDataManager.I.GetString("winning_streak.guide.power_ups"));
        return true;
    }

    public bool LeadsToFairAt(Vector2 place) => Node.IsActive && _leadsToFair && Node.Rect!.WorldBox.Contains(place);
}
