namespace Fernwick;

/// For how long levels still count more, which stands still between them. It hangs in the sky, where it covers nothing, and is brought by a balloon.
public sealed class UINewLobbyHotTime : Component, IHotTimeBanner
{
    Node _banner = null!;
    Text _timeText = null!;
    TweenAnimation _arrival = null!;

    /// Held while it is on its way here: nothing else opens now.
    IDisposable? _show;
    long _shownSeconds = -1;

    public bool IsSeen => Node.IsActive && !PageManager.I.IsCurtainDrawn
        && PageManager.I.GetCurrPageData() is { PageID: PageID.NewLobby } && PopupManager.I.GetCurrPopupData() is null;

    protected override void OnUpdate()
    {
        if (_show is not null || Global.Player is not { } player) return;
        _banner.Active = player.IsHotTimeAppeared();
        var seconds = player.GetTimeLeft(TimeBasedItemType.HotTime) / TimeSpan.TicksPerSecond;
        if (seconds == _shownSeconds) return;
        _shownSeconds = seconds;
        _timeText.Value = Formats.GetRemainingTimeFormatInDoubleScore(seconds * TimeSpan.TicksPerSecond);
    }

    public IEnumerator<Wait> Celebrate(GameRewardData reward)
    {
        _show ??= ShowIDManager.I.Hold("UINewLobbyHotTime.Celebrate");
        return Process(reward);
    }

    void EndShow()
    {
        _show?.Dispose();
        _show = null;
    }

    protected override void OnDestroy() => EndShow();

    IEnumerator<Wait> Process(GameRewardData reward)
    {
        try
        {
            // The player has opened something else meanwhile.
            if (!IsSeen) yield break;
            var param = new UINewLobbyShowObtainHotTime.Param(reward, _banner, OnArrived);
            PopupManager.I.Push(PopupID.NewLobbyShowObtainHotTime, param);
            while (PageManager.I.GetCurrPageData()?.Popups.Any(data => ReferenceEquals(data.Param, param)) is true) yield return Wait.NextFrame;
        }
        finally
        {
            EndShow();
        }
    }

    void OnArrived()
    {
        EndShow();
        OnUpdate();
        _arrival.Restart();
        Template.Get("Effect/Reward/particle_ui_getReward").Instantiate(World, _banner);
    }

    void OnBtn() => UIMsgModeless.Show(Describe(), _banner, DirectionFlag.Top, "UINewLobbyHotTime.OnBtn");

    /// To who has a full streak, what is left of it is worth something where streaks don't count, and after a loss.
    public static string Describe()
    {
        var player = Global.Player!;
        var textID = !player.Record.IsRoadDoubledByStreak ? "hot_time.desc"
            : player.IsOpenContents(ContentsOpenType.GrandCarnival) ? "hot_time.desc_streak_carnival" : "hot_time.desc_streak";
        return StringDataManager.I.GetString(textID, ConstDataManager.I.Data.hotTimeRewardRate);
    }
}
