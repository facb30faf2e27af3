namespace Fernwick;

/// <summary>The icons of all contents in which a level counts.</summary>
public sealed class UILevelIcons : Component, IPointerClick
{
    const float LengthOfRow = 176, Widest = 190;

    /// <summary>Number of icons that can be read side by side on a popup. More are in two rows. 0 if the layout has rows of its own.</summary>
    public int RoomInRow { get; set; }

    /// <summary>Largest number of icons. New ones and those nearest to their goal come first; the others are left out.</summary>
    public int Most { get; set; }

    /// <summary>Length that the icons take up on the panel.</summary>
    public float Length { get; private set; }

    readonly List<UILevelIcon> _icons = [];

    protected override void OnCreate() => Node.FindAll(_icons);

    /// <summary>Shows the icons before a level: of the contents for which this level counts,
    /// only the new ones and those nearest to their goal.</summary>
    public void ShowAhead(PlayerView? player, int levelCategoryID, int fileGroup, int fileLevel)
    {
        foreach (var icon in _icons)
        {
            icon.SetInfo(player, levelCategoryID);
            icon.TakeTouches();
        }
        if (player is not null) PickNearest(player, icon => icon.IsIn(fileGroup, fileLevel));
        Arrange();
    }

    /// <summary>Shows the icons after a level, with their values before it:
    /// of the contents for which the level has counted, only the new ones and those nearest to their goal.</summary>
    public void ShowBefore(PlayerView? player, PlayerView? after, int levelCategoryID)
    {
        foreach (var icon in _icons) icon.SetInfo(player, levelCategoryID);
        if (after is not null) PickNearest(after, icon => icon.IsMoved(after));
    }

    /// <summary>Returns the progress after the level for each mission that a visitor has asked for and that the level has brought forward.</summary>
    public List<ALevelProgress.State> FindHelped(PlayerView before, PlayerView after, int levelCategoryID) =>
        [.. _icons.Select(icon => icon.Node.Require<ALevelProgress>() is var progress
                && progress.Of(before, levelCategoryID) is { IsDone: false, AskedBy: not "" } state && progress.After(after, state) is var now
                && now.Value > state.Value ? now : default)
            .Where(static state => state.AskedBy is not (null or ""))];

    /// <summary>Returns a content whose goal the level has reached and for which the host has a text, or null.</summary>
    public ALevelProgress? FindDone(PlayerView before, PlayerView after, int levelCategoryID) =>
        _icons.ConvertAll(static icon => icon.Node.Require<ALevelProgress>()).Find(progress => progress.DoneTextID != ""
            && progress.Of(before, levelCategoryID) is { IsDone: false } state && progress.After(after, state).IsDone);

    /// <summary>Hides all icons but the new ones and the nearest. These keep their order, so that players find them where they were.</summary>
    void PickNearest(PlayerView player, Func<UILevelIcon, bool> gains)
    {
        var nearest = _icons.Where(icon => icon.Node.Active && gains(icon)).OrderByDescending(icon => icon.IsNew(player))
            .ThenBy(icon => icon.GetDistance(player)).Take(Most).ToList();
        foreach (var icon in _icons) icon.Node.Active = nearest.Contains(icon);
    }

    void Arrange()
    {
        if (RoomInRow == 0) return;
        var count = _icons.Count(static icon => icon.Node.Active);
        var rows = (count + RoomInRow - 1) / RoomInRow;
        Length = rows * LengthOfRow;
        if (rows == 0) return;
        var (grid, columns) = (Node.Require<GridLayout>(), (count + rows - 1) / rows);
        var width = (Node.Rect!.Size.X + grid.Spacing.X) / columns - grid.Spacing.X;
        (grid.Columns, grid.CellSize) = (columns, grid.CellSize with { X = Math.Min(width, Widest) });
    }

    /// <summary>Shows the icons as they would be if the level were won now. Returns true if the player would lose any of that by leaving.</summary>
    public bool ShowStake(LostLevel level)
    {
        var stakes = _icons.Count(icon => icon.ShowStake(level));
        Arrange();
        return stakes > 0;
    }

    /// <summary>Shows what a win would have brought, beginning with the goals that it would have reached. Returns the contents for which the player
    /// loses something that was gathered.</summary>
    public List<ALevelProgress> ShowLoss(LostLevel level)
    {
        var lost = _icons.FindAll(icon => icon.ShowLoss(level)).ConvertAll(static icon => icon.Node.Require<ALevelProgress>());
        foreach (var (place, icon) in _icons.OrderByDescending(static icon => icon.Node.Active && icon.IsDone).Index()) icon.Node.Index = place;
        return lost;
    }

    public bool IsEmpty => !_icons.Exists(static icon => icon.Node.Active);

    /// <summary>Lets the level's gains fly from `start` to the icons, one after the other.</summary>
    public IEnumerator<Wait> ProcessGains(PlayerView player, LevelGains gains, Node start)
    {
        foreach (var icon in _icons)
        {
            icon.ShowGain(player, gains, start);
            while (icon.IsTelling) yield return Wait.NextFrame;
        }
        while (_icons.Exists(static icon => icon.IsPlaying)) yield return Wait.NextFrame;
    }

    /// <summary>Returns whether the icon at this position has reached its goal.</summary>
    public bool IsDoneAt(Vector2 place) => FindAt(place) is { IsDone: true };

    /// <summary>Opens the bubble of the icon at this position: its prize, or else its goal.</summary>
    public void TellPrizeAt(Vector2 place, PlayerView player)
    {
        if (FindAt(place) is not { } icon) return;
        var progress = icon.Node.Require<ALevelProgress>();
        if (progress.GetPrize(player) is { } prize) UIRewardTooltip.Show(prize, icon.Node, title: progress.DescribePrize(player));
        else if (Array.Find(GoalAhead.FindAll(player), goal => goal.Subject == icon.Node.Name) is { } goal)
            UIMsgModeless.Show(goal.Text, icon.Node, DirectionFlag.Top, "UILevelIcons.TellPrizeAt");
    }

    /// <summary>Called for touches on the card of a level. On the result of a level, touches go to the whole screen.</summary>
    public void OnPointerClick(PointerPress press)
    {
        if (Global.Player is { } player) TellPrizeAt(press.Position, player);
    }

    UILevelIcon? FindAt(Vector2 place) => _icons.Find(icon => icon.Node.IsActive && icon.Node.Rect!.WorldBox.Contains(place));

    /// <summary>Shows the icons as they are after the level, without animation.</summary>
    public void ShowResult(PlayerView player, LevelGains gains)
    {
        foreach (var icon in _icons) icon.ShowResult(player, gains);
    }
}

/// <summary>`Counted`: gain of the level for each mission. `Rate`: factor by which the gains count.</summary>
public sealed record LevelGains(List<(uint UID, int Count)> Counted, int Rate)
{
    public int Of(uint missionUID) => Counted.Find(gain => gain.UID == missionUID).Count * Rate;
}
