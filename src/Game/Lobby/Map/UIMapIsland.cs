namespace Fernwick;

/// <summary>An island on the map. The one that is being built leads to its board, and a finished one can be looked at.</summary>
public sealed class UIMapIsland : Component
{
    /// <summary>Horizontal distance between the middle of the island and the player's ship.</summary>
    const float ShipSide = 190;

    /// <summary>Parts of the picture's height. `Ground`: from the lower edge to the end of the ground.
    /// `Height`: the buildings above the ground.</summary>
    const float Ground = 0.36f, Height = 0.45f;

    Image _islandImage = null!;

    /// <summary>Drawn over an island that is being built: `_plan` shows all its buildings, `_walls` the part that stands already.</summary>
    Image _plan = null!, _walls = null!;
    Node _lockImage = null!, _ship = null!, _finished = null!, _sign = null!, _prize = null!;
    Text _islandText = null!, _episodeIDText = null!;
    UICountGauge _built = null!;
    UIIslandStars _stars = null!;
    ClipPlayer _animation = null!;
    int _episodeID;
    PuzzleStatus _status;

    public void SetInfo(int episodeID)
    {
        _episodeID = episodeID;
        _status = GetStatus(episodeID);
        var isComingSoon = _status == PuzzleStatus.ComingSoon;
        _islandImage.Picture = Picture.Get(UINewEpisode.PictureOf(episodeID, _status == PuzzleStatus.Lock));
        (_lockImage.Active, _ship.Active) = (_status == PuzzleStatus.Lock, episodeID == Global.Player?.MergeData?.currentEpisodeID);
        var isBuiltAgain = _status == PuzzleStatus.Clear && IsInWork;
        _finished.Active = _status == PuzzleStatus.Clear && !isBuiltAgain;
        _stars.SetInfo(episodeID);
        _ship.Position = _ship.Position with { X = episodeID % 2 == 1 ? -ShipSide : ShipSide };
        _islandText.Value = StringDataManager.I.GetString(isComingSoon
            ? "common.coming_soon_exclamation" : $"episode_roadmap.page.main.{episodeID}.0.title.island_name");
        _built.Node.Active = _status == PuzzleStatus.InProgress || isBuiltAgain;
        _prize.Active = _built.Node.Active;
        if (_built.Node.Active)
        {
            var (brought, all) = Episodes.CountThings(Global.Player!.Record.mergeData);
            _built.Show(brought, all, StringDataManager.I.GetString("episode_roadmap.things_brought", brought, all));
            _plan.Picture = _walls.Picture = _islandImage.Picture;
            _walls.FillAmount = Ground + Height * brought / all;
        }
        _plan.Node.Active = _built.Node.Active;
        // In place of its number, the island that is still being made shows how many islands the player has built again.
        var stars = Global.Player?.Record.CountIslandsWithStars() ?? 0;
        _episodeIDText.Node.Active = isComingSoon ? stars > 0 : !_built.Node.Active;
        _episodeIDText.Value = isComingSoon ? StringDataManager.I.GetString("episode_roadmap.islands_again", stars, Episodes.GetLastEpisodeID())
            : StringDataManager.I.GetString("common.episode_param", episodeID);
    }

    /// <summary>True if the player builds here, for the first time or again.</summary>
    bool IsInWork => _ship.Active && Global.Player!.IsBuildingIsland;

    static PuzzleStatus GetStatus(int episodeID)
    {
        if (episodeID > Episodes.GetLastEpisodeID()) return PuzzleStatus.ComingSoon;
        if (Global.Player is not { } player || player.IsIslandLock(episodeID)) return PuzzleStatus.Lock;
        return player.IsIslandClear(episodeID) ? PuzzleStatus.Clear : PuzzleStatus.InProgress;
    }

    /// <summary>Shows the reward for all buildings of the island.</summary>
    void OnBtnPrize()
    {
        var (data, island) = (DataManager.I, DataManager.I.GetEpisodeData(_episodeID)!);
        if (data.GetRewardData(_status == PuzzleStatus.Clear ? island.againRewardID : island.readyRewardID) is { } reward)
            UIRewardTooltip.Show(reward, _prize);
    }

    void OnIslandTouched()
    {
        _animation.Play(_status == PuzzleStatus.Lock ? "locked" : "hop");
        if (_status == PuzzleStatus.InProgress || IsInWork)
            (PageManager.I.GetCurrPageData()?.Page as UINewLobby)?.GoToMerge();
        else if (_status == PuzzleStatus.Clear) PopupManager.I.Push(PopupID.EpisodeIslandView, _episodeID);
        else if (_status == PuzzleStatus.ComingSoon && EpisodeRules.CanBuildAgain(Global.Player!.Record)) UIEpisodeIslandView.OpenChoice();
        else UIMsgModeless.Show(Episodes.DescribeClosed(_episodeID), _sign, DirectionFlag.Top, $"UIAlbumIslandListUnit_{_episodeID}");
    }
}
