namespace Fernwick;

/// <summary>Banner in the sky with the time that is left of double time, which passes only during levels. A balloon brings it.</summary>
public sealed class UINewLobbyHotTime : Component, IHotTimeBanner
{
    Node _banner = null!;
    Text _timeText = null!;
    TweenAnimation _arrival = null!;

    /// <summary>Held while the balloon brings the banner: nothing else opens by itself then.</summary>
    IDisposable? _show;
    long _shownSeconds = -1;

    public bool IsSeen => Node.IsActive && !PageManager.I.IsCurtainDrawn
        && PageManager.I.GetCurrPageData() is { PageID: PageID.NewLobby } && PopupManager.I.GetCurrPopupData() is null;

    protected override void OnUpdate()
    {
        if (_show is not null || Global.Player is not { } player) return;
        _banner.Active = player.IsHotTimeAppeared();
        var left = player.GetTimeLeft(TimeBasedItemType.HotTime);
        var seconds = left / TimeSpan.TicksPerSecond;
        if (seconds == _shownSeconds) return;
        _shownSeconds = seconds;
        _timeText.Value = Formats.GetRemainingTimeFormatInDoubleScore(left);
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
            // Don't send the balloon over a popup that the player has opened meanwhile.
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

    /// <summary>Describes what double time does. With a full streak, main levels count double anyway:
    /// the text then names where else double time helps.</summary>
    public static string Describe()
    {
        var player = Global.Player!;
        var textID = !player.Record.IsRoadDoubledByStreak ? "hot_time.desc"
            : player.IsOpenContents(ContentsOpenType.GrandCarnival) ? "hot_time.desc_streak_carnival" : "hot_time.desc_streak";
        return StringDataManager.I.GetString(textID, ConstDataManager.I.Data.hotTimeRewardRate);
    }
}
