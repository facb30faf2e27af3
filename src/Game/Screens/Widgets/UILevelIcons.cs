namespace Fernwick;

/// The contents that a level brings forward.
public sealed class UILevelIcons : Component, IPointerClick
{
    const float LengthOfRow = 176, Widest = 190;

    /// So many can be read side by side on a popup's panel; more stand in two rows. 0 where the layout has rows of its own.
    public int RoomInRow { get; set; }

    /// So many are seen at a glance: what is new, and those nearest to their end. The others are left out.
    public int Most { get; set; }

    /// What they take of the panel.
    public float Length { get; private set; }

    readonly List<UILevelIcon> _icons = [];

    protected override void OnCreate() => Node.FindAll(_icons);

    /// Before a level: the few that it can bring to their end soonest. None for one that counts for nothing.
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

    /// After a level: as they were before it. Only those that it has brought nearest to their end.
    public void ShowBefore(PlayerView? player, PlayerView? after, int levelCategoryID)
    {
        foreach (var icon in _icons) icon.SetInfo(player, levelCategoryID);
        if (after is not null) PickNearest(after, icon => icon.IsMoved(after));
    }

    /// What somebody has asked for and the level has brought: how that stands now.
    public List<ALevelProgress.State> FindHelped(PlayerView before, PlayerView after, int levelCategoryID) =>
        [.. _icons.Select(icon => icon.Node.Require<ALevelProgress>() is var progress
                && progress.Of(before, levelCategoryID) is { IsDone: false, AskedBy: not "" } state && progress.After(after, state) is var now
                && now.Value > state.Value ? now : default)
            .Where(static state => state.AskedBy is not (null or ""))];

    /// What the level has brought to its end, if the host has words for that.
    public ALevelProgress? FindDone(PlayerView before, PlayerView after, int levelCategoryID) =>
        _icons.ConvertAll(static icon => icon.Node.Require<ALevelProgress>()).Find(progress => progress.Done != ""
            && progress.Of(before, levelCategoryID) is { IsDone: false } state && progress.After(after, state).IsDone);

    /// They keep their order, so that each is found where it was the last time.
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

    /// As they would stand if the level were won now. Answers whether leaving it would cost any of that.
    public bool ShowStake(LostLevel level)
    {
        var stakes = _icons.Count(icon => icon.ShowStake(level));
        Arrange();
        return stakes > 0;
    }

    /// All that a win here would bring to its end, those first, and what else was gathered for. Answers what loses something with the level.
    public List<ALevelProgress> ShowLoss(LostLevel level)
    {
        var lost = _icons.FindAll(icon => icon.ShowLoss(level)).ConvertAll(static icon => icon.Node.Require<ALevelProgress>());
        foreach (var (place, icon) in _icons.OrderByDescending(static icon => icon.Node.Active && icon.IsDone).Index()) icon.Node.Index = place;
        return lost;
    }

    public bool IsEmpty => !_icons.Exists(static icon => icon.Node.Active);

    /// What the level has brought flies from there to the contents that count it, one after the other.
    public IEnumerator<Wait> ProcessGains(PlayerView player, LevelGains gains, Node start)
    {
        foreach (var icon in _icons)
        {
            icon.ShowGain(player, gains, start);
            while (icon.IsTelling) yield return Wait.NextFrame;
        }
        while (_icons.Exists(static icon => icon.IsPlaying)) yield return Wait.NextFrame;
    }

    /// Whether something that has reached its goal stands there.
    public bool IsDoneAt(Vector2 place) => FindAt(place) is { IsDone: true };

    /// Says what the end of that brings which stands there, or what it is about.
    public void TellPrizeAt(Vector2 place, PlayerView player)
    {
        if (FindAt(place) is not { } icon) return;
        var progress = icon.Node.Require<ALevelProgress>();
        if (progress.GetPrize(player) is { } prize) UIRewardTooltip.Show(prize, icon.Node, title: progress.DescribePrize(player));
        else if (Array.Find(GoalAhead.FindAll(player), goal => goal.Subject == icon.Node.Name) is { } goal)
            UIMsgModeless.Show(goal.Text, icon.Node, DirectionFlag.Top, "UILevelIcons.TellPrizeAt");
    }

    /// On the card of a level. The result has a touch for all of the screen.
    public void OnPointerClick(PointerPress press)
    {
        if (Global.Player is { } player) TellPrizeAt(press.Position, player);
    }

    UILevelIcon? FindAt(Vector2 place) => _icons.Find(icon => icon.Node.IsActive && icon.Node.Rect!.WorldBox.Contains(place));

    /// All of that at once.
    public void ShowResult(PlayerView player, LevelGains gains)
    {
        foreach (var icon in _icons) icon.ShowResult(player, gains);
    }
}

/// What each mission has counted in a level, and how many times that counts.
public sealed record LevelGains(List<(uint UID, int Count)> Counted, int Rate)
{
    public int Of(uint missionUID) => Counted.Find(gain => gain.UID == missionUID).Count * Rate;
}
