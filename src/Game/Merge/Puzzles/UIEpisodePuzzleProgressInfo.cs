namespace Fernwick;

/// How many pieces are in place, and what the next ones bring.
public sealed class UIEpisodePuzzleProgressInfo : Component
{
    UIGauge _gauge = null!;
    Text _countText = null!;
    string _countStringID = "";
    int _episodeID;
    readonly float _gaugeMoveSpeed = 0.5f;

    /// In the order of the episode's rewards.
    readonly List<UIEpisodePuzzleRewardInfo> _rewardInfos = [];

    /// As it is recorded, but without what is still to be shown: so many pieces, and these rewards.
    public void SetInfo(int episodeID, int newPieces = 0, List<int>? newRewardIDs = null)
    {
        _episodeID = episodeID;
        var row = DataManager.I.GetEpisodeData(episodeID)!;
        var (count, all) = (GetCount(episodeID) - newPieces, row.puzzleSequence.Length);
        SetCount(count, all);
        _gauge.SetValue((float)count / all);
        for (var i = 0; i < _rewardInfos.Count; i++)
        {
            _rewardInfos[i].Node.Active = i < row.rewardIDs.Length;
            if (i < row.rewardIDs.Length)
                _rewardInfos[i].SetInfo(row.rewardIDs[i], (float)row.rewardOrders[i] / all,
                    count >= row.rewardOrders[i] && newRewardIDs?[i] is null or 0);
        }
    }

    static int GetCount(int episodeID) => Global.Player?.GetEpisodePuzzleData(episodeID)?.GetPuzzlePieceInPlaceCount() ?? 0;
    void SetCount(int count, int all) => _countText.Value = StringDataManager.I.GetString(_countStringID, count, all);

    /// Runs to what is recorded now.
    public void ShowInfo(int episodeID)
    {
        var row = DataManager.I.GetEpisodeData(episodeID)!;
        var count = GetCount(episodeID);
        SetCount(count, row.puzzleSequence.Length);
        _gauge.ShowGaugeMove((float)count / row.puzzleSequence.Length, _gaugeMoveSpeed);
    }

    public void TellLastReward() => _rewardInfos[DataManager.I.GetEpisodeData(_episodeID)!.rewardIDs.Length - 1].OnBtn();

    /// When it has come there, the presents open that it has reached.
    public IEnumerator<Wait> ProcessOpen(int episodeID)
    {
        while (_gauge.IsPlaying) yield return Wait.NextFrame;
        var count = GetCount(episodeID);
        var orders = DataManager.I.GetEpisodeData(episodeID)!.rewardOrders;
        for (var i = 0; i < orders.Length; i++) if (count >= orders[i]) _rewardInfos[i].Open();
        yield return Wait.Seconds(UIEpisodePuzzleRewardInfo.OpenSeconds);
    }
}

/// A present on the gauge, closed until it is reached. A touch tells what is in it.
public sealed class UIEpisodePuzzleRewardInfo : Component
{
    public const float OpenSeconds = 0.45f;

    Node _closed = null!, _open = null!;
    ClipPlayer _clips = null!;
    int _rewardID;

    /// place: on the gauge, from 0 to 1.
    public void SetInfo(int rewardID, float place, bool isReached)
    {
        _rewardID = rewardID;
        Node.Rect!.AnchorMin = Node.Rect.AnchorMax = new(place, 0.5f);
        (_closed.Active, _open.Active) = (!isReached, isReached);
    }

    public void Open()
    {
        if (_open.Active) return;
        (_closed.Active, _open.Active) = (false, true);
        _clips.Play();
    }

    public void OnBtn()
    {
        if (DataManager.I.GetRewardData(_rewardID) is { } reward) UIRewardTooltip.Show(reward, Node);
    }
}
