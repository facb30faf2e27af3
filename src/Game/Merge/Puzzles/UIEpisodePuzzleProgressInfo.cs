namespace Fernwick;

/// <summary>A gauge of the pieces in place, with the rewards that they bring.</summary>
public sealed class UIEpisodePuzzleProgressInfo : Component
{
    const float GaugeSpeed = 0.5f;

    UIGauge _gauge = null!;
    Text _countText = null!;
    string _countStringID = "";
    EpisodeData _episode = null!;

    /// <summary>Pieces that the player has seen in place.</summary>
    int _count;

    /// <summary>Presents on the gauge, in the order of the episode's rewards.</summary>
    readonly List<UIEpisodePuzzleRewardInfo> _rewardInfos = [];

    /// <summary>Shows the recorded progress without the last `newPieces` pieces and the rewards in `newRewardIDs`, because their animations follow.
    /// Rewards that were paid at an earlier visit are shown as open presents, even if the animation of their pieces is still to come.</summary>
    public void SetInfo(int episodeID, int newPieces = 0, List<int>? newRewardIDs = null)
    {
        _episode = DataManager.I.GetEpisodeData(episodeID)!;
        ShowCount(InPlace - newPieces);
        _gauge.SetValue((float)_count / All);
        for (var i = 0; i < _rewardInfos.Count; i++)
        {
            _rewardInfos[i].Node.Active = i < _episode.rewardIDs.Length;
            if (i < _episode.rewardIDs.Length)
                _rewardInfos[i].SetInfo(_episode.rewardIDs[i], (float)_episode.rewardOrders[i] / All,
                    InPlace >= _episode.rewardOrders[i] && newRewardIDs?[i] is null or 0);
        }
    }

    int All => _episode.puzzleSequence.Length;
    int InPlace => Global.Player?.GetEpisodePuzzleData(_episode.ID)?.GetPuzzlePieceInPlaceCount() ?? 0;
    void ShowCount(int count) => _countText.Value = StringDataManager.I.GetString(_countStringID, _count = count, All);

    /// <summary>Called when one more piece is seen in its place.</summary>
    public void CountPiece()
    {
        ShowCount(_count + 1);
        _gauge.ShowGaugeMove((float)_count / All, GaugeSpeed);
    }

    public void TellLastReward() => _rewardInfos[_episode.rewardIDs.Length - 1].Glance();

    /// <summary>Waits for the gauge, then opens the rewards that it has reached.</summary>
    public IEnumerator<Wait> ProcessOpen()
    {
        while (_gauge.IsPlaying) yield return Wait.NextFrame;
        for (var i = 0; i < _episode.rewardOrders.Length; i++) if (InPlace >= _episode.rewardOrders[i]) _rewardInfos[i].Open();
        yield return Wait.Seconds(UIEpisodePuzzleRewardInfo.OpenSeconds);
    }
}

/// <summary>A present on the gauge, closed until it is reached. A touch tells what is in it.</summary>
public sealed class UIEpisodePuzzleRewardInfo : Component
{
    public const float OpenSeconds = 0.45f;

    Node _closed = null!, _open = null!;
    ClipPlayer _clips = null!;
    int _rewardID;

    public bool IsOpen => _open.Active;

    /// <summary>`place`: position on the gauge, from 0 to 1.</summary>
    public void SetInfo(int rewardID, float place, bool isReached)
    {
        _rewardID = rewardID;
        Node.Rect!.AnchorMin = Node.Rect.AnchorMax = new(place, 0.5f);
        (_closed.Active, _open.Active) = (!isReached, isReached);
    }

    public void Open()
    {
        if (IsOpen) return;
        (_closed.Active, _open.Active) = (false, true);
        _clips.Play();
    }

    public void OnBtn()
    {
        if (DataManager.I.GetRewardData(_rewardID) is { } reward) UIRewardTooltip.Show(reward, Node, DirectionFlag.Bottom);
    }

    public void Glance()
    {
        if (DataManager.I.GetRewardData(_rewardID) is { } reward) UIRewardTooltip.Glance(reward, Node, DirectionFlag.Bottom);
    }
}
