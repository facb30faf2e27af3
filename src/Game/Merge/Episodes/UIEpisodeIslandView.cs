namespace Fernwick;

/// <summary>A finished island. A touched building tells who lives there. Once all islands are built, the player can build this one again, or choose
/// another one. The popup's parameter is the ID of the episode.</summary>
public sealed class UIEpisodeIslandView : APopup
{
    /// <summary>Seconds between the jumps of two buildings.</summary>
    const float HopSeconds = 1.6f;

    int _episode;
    Text _islandTitle = null!, _words = null!;
    UIMergeIsland _island = null!;
    UIIslandStars _stars = null!;

    /// <summary>Parts for players who can build an island again.</summary>
    readonly List<Node> _choice = [];
    readonly List<UIIslandOffer> _offers = [];
    UIRewardRow _prize = null!;
    Routine? _invitation;

    public override PopupID PopupID => PopupID.EpisodeIslandView;

    /// <summary>Opens the choice of islands for a player who has built all of them. First shows the island that was built least often.</summary>
    public static void OpenChoice() => PopupManager.I.Push(PopupID.EpisodeIslandView, ByStars().First());

    static IEnumerable<int> ByStars() => Enumerable.Range(1, Episodes.GetLastEpisodeID()).OrderBy(Global.Player!.Record.CountIslandStars);

    protected override void OnUIInit()
    {
        for (var i = 0; i < _island.Landmarks.Count; i++)
        {
            var place = i;
            _island.Landmarks[i].Node.Require<UIButton>().Click += () => Greet(place);
        }
    }

    protected override void OnUISetInfo()
    {
        var episode = (int)GetParam()!;
        // Offers the opened island, then those that were built least often.
        foreach (var (offer, id) in _offers.Zip(ByStars().Except([episode]).Prepend(episode))) offer.SetInfo(id, Show);
        Show(episode);
    }

    void Show(int episode)
    {
        _episode = episode;
        _islandTitle.Value = StringDataManager.I.GetString($"episode_roadmap.page.main.{episode}.0.title.island_name");
        _island.SetInfo(episode, true);
        _stars.SetInfo(episode);
        var record = Global.Player!.Record;
        var canChoose = EpisodeRules.CanBuildAgain(record);
        foreach (var part in _choice) part.Active = canChoose;
        foreach (var offer in _offers) offer.ShowChosen(episode);
        _words.Value = canChoose ? DescribeChoice(record) : StringDataManager.I.GetString("episode_roadmap.island_view.hint");
        if (canChoose) _prize.SetInfo(RewardItems.ItemsIn(EpisodeRules.GetRewardForBuildingAgain(record, episode)));
    }

    /// <summary>Describes the light that the island gets when it is built again, and tells how many islands haven't had this light yet.</summary>
    string DescribeChoice(PlayerRecord record)
    {
        var (texts, stars) = (StringDataManager.I, record.CountIslandStars(_episode));
        var words = texts.GetString($"episode_roadmap.island_view.{IslandLight.OfNext(record, _episode).Name}");
        var left = ByStars().Count(id => record.CountIslandStars(id) <= stars);
        return stars == PlayerRecord.MostIslandStars ? words
            : $"{words}\n<color=#A8602C>{texts.GetString("episode_roadmap.island_view.left", left)}</color>";
    }

    /// <summary>Shows what the inhabitants of the building have written in their letter.</summary>
    void Greet(int place)
    {
        _invitation?.Stop();
        var (texts, tables, landmark) = (StringDataManager.I, Global.MergeHost.MergeChains, _island.Landmarks[place].Node);
        var building = MergeIDs.GetGroupID(tables.GetGoalElementID(tables.GetGoals(_episode)[place].lockedGoalElementID));
        var letter = $"merge_element.{_episode}.0.letter.{building}";
        var words = texts.GetString(texts.ContainsID(letter) ? letter : "episode_roadmap.island_view.hello");
        UIMergeIsland.Hop(landmark);
        UIMsgModeless.Show($"<color=#A8602C>{texts.GetString($"merge_element.{_episode}.0.name.{building}")}</color>\n{words}", landmark,
            DirectionFlag.Top, $"UIEpisodeIslandView.{building}");
    }

    void OnBtnPrevious() => Turn(-1);
    void OnBtnNext() => Turn(1);

    /// <summary>Shows the next or the previous island. After the last island comes the first one.</summary>
    void Turn(int step)
    {
        var count = Episodes.GetLastEpisodeID();
        Show((_episode - 1 + step + count) % count + 1);
    }

    void OnBtnAgain()
    {
        Pop();
        if (Global.MergePlay.IsMergeMode?.Invoke() is true) Global.MergePlay.BuildAgain(_episode);
        else if (PageManager.I.GetCurrPageData()?.Page is IWayToMerge way)
        {
            Global.MergePlay.ChosenIsland = _episode;
            way.GoToMerge();
        }
    }

    protected override void OnUIPushAfterFade() => _invitation = StartRoutine(ProcessInvitation());

    /// <summary>Lets one building after the other jump, to show that they can be touched.</summary>
    IEnumerator<Wait> ProcessInvitation()
    {
        while (true)
            foreach (var landmark in _island.Landmarks)
            {
                yield return Wait.Seconds(HopSeconds);
                UIMergeIsland.Hop(landmark.Node);
            }
    }
}
