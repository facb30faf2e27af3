namespace Fernwick;

/// <summary>One of the first three places, on the podium.</summary>
public sealed class UIWinner : Component
{
    Image _portrait = null!;
    Text _txtNickName = null!;
    Text? _txtScore = null, _txtGain = null;

    /// <summary>True to show the whole animal instead of a portrait.</summary>
    readonly bool _isWhole = false;
    Image _prize = null!;

    // Null, except in rankings where trophies decide between equal players.
    Node? _extra = null;
    Text? _txtExtra = null;

    /// <summary>Shown behind the player's own name.</summary>
    Node _mine = null!;

    // Null in contests without a streak.
    UIStreakMedal? _rosette = null;

    TweenAnimation _appear = null!;
    RankingRow? _shown;

    public void SetInfo(RankingRow? data)
    {
        Node.Active = data is not null;
        if (data is null) return;
        _shown = data;
        _portrait.Picture = _isWhole ? Portraits.WholeOf(data.Portrait) : data.Portrait;
        _txtNickName.Value = data.NickName ?? "";
        _txtScore?.SetNumber(data.ShownScore, "#,0");
        data.ShowGain(_txtGain);
        _extra?.Active = data.ShowsExtra;
        _txtExtra?.SetNumber(data.Extra);
        _rosette?.SetInfo(data.Streak);
        (_prize.Picture, _prize.Node.Active) = (data.Prize, data.Prize is not null);
        Show(true);
    }

    /// <summary>Empties the place while the player's row is on its way here.</summary>
    public void Clear() => Show(false);

    void Show(bool isTaken)
    {
        (_portrait.Node.Active, _txtNickName.Node.Active, _mine.Active) = (isTaken, isTaken, isTaken && _shown is { IsMe: true });
        _rosette?.Node.Active = isTaken && _shown is { IsMe: true, Streak: > 0 };
    }

    /// <summary>Shows the player who has just arrived here.</summary>
    public void Appear()
    {
        Show(true);
        _appear.Restart();
        World.Sounds.Play("sfx_common_complete");
    }

    public void OnBtnReward()
    {
        if (_shown is { Reward: { } reward } row) UIRewardTooltip.Show(reward, BubblePivot, DirectionFlag.Bottom, row.More, row.Streak);
    }

    /// <summary>Shows the reward for a moment, without a touch. The bubble lies over the portrait, so that all names and points stay readable. Only
    /// the player's own portrait is not covered.</summary>
    public void TellReward()
    {
        if (_shown is not { Reward: { } reward }) return;
        if (_shown.IsMe) UIRewardTooltip.Glance(reward, BubblePivot, DirectionFlag.Bottom);
        else UIRewardTooltip.Glance(reward, _txtNickName.Node);
    }

    Node BubblePivot => (_txtScore ?? _txtNickName).Node;
}
