namespace Fernwick;

/// <summary>A day on the calendar of bonuses.</summary>
public sealed class UIDailyBonusCard : Component
{
    const float TodayScale = 1.12f, TakenAlpha = 0.5f;

    Node _done = null!, _today = null!, _later = null!, _check = null!, _box = null!;

    /// <summary>Shows the number of things that don't fit on the card.</summary>
    Node _more = null!;
    Group _faded = null!;

    /// <summary>`_small`: two rows for more things than fit side by side.</summary>
    UIRewardRow _reward = null!, _small = null!;
    readonly int _mostInARow = 2;
    readonly List<Text> _titleTexts = [];

    /// <summary>Shown on a closed box that holds a part of a picture: the icon of that part. Null on cards without room for it.</summary>
    readonly Image? _hint = null;
    GameRewardData? _shown;
    int _day;

    /// <summary>Shows the next bonus, which is today's or tomorrow's.</summary>
    public void ShowNext()
    {
        var player = Global.Player!;
        SetInfo(DailyBonusRules.GetNextDailyBonusIndex(player.LastObtainedDailyBonusID) + 1, DailyBonusRules.GetNextReward(player), 0,
            player.CanObtainDailyBonus(GameTimeManager.UtcNow));
    }

    /// <summary>Shows that something comes tomorrow, but not what.</summary>
    public void ShowSurprise()
    {
        SetInfo(0, null, 0, isToday: false);
        _box.Active = true;
    }

    /// <summary>`place`: below 0 for collected bonuses, 0 for the next one, above 0 for later ones.
    /// `isToday`: false if the next bonus comes tomorrow.</summary>
    public void SetInfo(int day, GameRewardData? reward, int place, bool isToday)
    {
        _day = day;
        (_done.Active, _today.Active, _later.Active, _check.Active) = (place < 0, place == 0, place > 0, place < 0);
        var name = place == 0 && !isToday ? StringDataManager.I.GetString("daily_bonus.tomorrow")
            : StringDataManager.I.GetString("daily_bonus.day", day);
        foreach (var title in _titleTexts) title.Value = name;
        _faded.Alpha = place < 0 ? TakenAlpha : 1;
        Node.Scale = new(place == 0 ? Math.Min(TodayScale, 1 + 32 / Node.Rect!.Size.X) : 1);
        _box.Active = place >= 0 && DailyBonusRules.IsInBox(day - 1);
        _shown = _box.Active ? null : reward;
        // The things as they were paid, or as they will be. For a bonus that was collected on another computer, the table's reward is shown.
        var held = place < 0 ? Global.Notes!.dailyBonuses.FindLast(bonus => bonus.ID == reward?.ID) ?? reward : null;
        var items = _shown is null ? [] : RewardItems.ItemsIn(held ?? Global.Player!.ToGet(_shown, withOlder: place == 0 && isToday));
        // Only the card of the next bonus shows all things. On the other cards, a touch shows the rest.
        _more.Active = place > 0 && items.Count > _mostInARow;
        _more.Find<Text>()!.Value = $"+{items.Count - _mostInARow}";
        if (place != 0) items = [.. RewardItems.RarestFirst(items).Take(_mostInARow)];
        _reward.SetInfo(items.Count <= _mostInARow ? items : []);
        _small.SetInfo(items.Count > _mostInARow ? items : []);
        if (_hint is not null) ShowHint(_hint, reward);
    }

    void ShowHint(Image hint, GameRewardData? reward)
    {
        var parts = reward is null || !_box.Active ? []
            : RewardItems.ItemsIn(Global.Player!.ToGet(reward)).FindAll(static item => item.Type == RewardIconType.PicturePart);
        hint.Node.Active = parts.Count > 0;
        if (parts.Count > 0) hint.Picture = parts[0].Icon;
    }

    void OnBtn()
    {
        const DirectionFlag Beside = DirectionFlag.Top | DirectionFlag.Bottom;
        if (_shown is not null) UIRewardTooltip.Show(_shown, Node, Beside);
        else if (_box.Active)
            UIMsgModeless.Show(StringDataManager.I.GetString("daily_bonus.box", _day), Node, Beside, $"{nameof(UIDailyBonusCard)} {_day}");
    }
}
