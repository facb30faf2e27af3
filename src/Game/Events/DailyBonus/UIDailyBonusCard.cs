namespace Fernwick;

/// A day on the calendar of bonuses.
public sealed class UIDailyBonusCard : Component
{
    const float TodayScale = 1.12f, TakenAlpha = 0.5f;

    Node _done = null!, _today = null!, _later = null!, _check = null!;
    Group _faded = null!;
    UIRewardRow _reward = null!;
    readonly List<Text> _titleTexts = [];

    /// Its place: before today, today, or after.
    public void SetInfo(int day, GameRewardData? reward, int place)
    {
        (_done.Active, _today.Active, _later.Active, _check.Active) = (place < 0, place == 0, place > 0, place < 0);
        foreach (var title in _titleTexts) title.Value = StringDataManager.I.GetString("daily_bonus.day", day);
        _faded.Alpha = place < 0 ? TakenAlpha : 1;
        Node.Scale = new(place == 0 ? Math.Min(TodayScale, 1 + 32 / Node.Rect!.Size.X) : 1);
        _reward.SetInfo(reward);
    }
}
