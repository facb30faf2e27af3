using Fernwick;

namespace Game.Tests;

public sealed class VideoTests : IDisposable
{
    readonly RuleWorld _rules = new RuleWorld().WithPlayer(null);
    readonly Studio _studio = new();

    public void Dispose() => _rules.Dispose();

    /// <summary>Delivers videos, or says why not.</summary>
    sealed class Studio : IAdvertiser
    {
        public AdLoadError? Error { get; set; }
        public List<double> Asked { get; } = [];
        public bool IsInReach { get; set; } = true;
        public ADManager.AdResult End { get; set; } = ADManager.AdResult.Success;

        public void Initialize(Action onReady) => onReady();
        public void SetAudience(bool isChild) { }
        public void AskForConsent(Action onEnd) => onEnd();

        public void Load(string unitID, Action<IRewardedAd> onLoaded, Action<AdLoadError> onFailed)
        {
            Asked.Add(World.Current.Clock.RealNow);
            if (Error is { } error) onFailed(error);
            else onLoaded(new Video(End));
        }

        sealed class Video(ADManager.AdResult end) : IRewardedAd
        {
            public void Show(Action<ADManager.AdResult> onEnd) => onEnd(end);
            public void Destroy() { }
        }
    }

    static void Pass(double seconds)
    {
        for (var end = World.Current.Clock.RealNow + seconds; World.Current.Clock.RealNow < end;) World.Current.Step(1);
    }

    [Theory]
    [InlineData(AdLoadError.NoFill, 1800, 3600, 3600)]
    [InlineData(AdLoadError.Network, 600, 1200, 1200)]
    [InlineData(AdLoadError.Other, 30, 60, 60)]
    public void After_each_failure_the_next_try_comes_later(AdLoadError error, params int[] delays)
    {
        _studio.Error = error;
        new VideoSlot("g1", _studio).LoadAd();
        Pass(delays.Sum() + 30);
        Assert.Equal(delays, _studio.Asked.Zip(_studio.Asked.Skip(1), static (from, to) => (int)(to - from) / 10 * 10));
    }

    [Fact]
    public void One_video_is_ready_until_it_was_shown_and_the_next_one_follows()
    {
        var slot = new VideoSlot("g1", _studio);
        var results = new List<ADManager.AdResult>();
        slot.ShowAd(results.Add);
        slot.LoadAd();
        slot.ShowAd(results.Add);
        Assert.False(slot.IsLoaded);
        Pass(20);
        Assert.False(slot.IsLoaded);
        Pass(20);
        Assert.True(slot.IsLoaded);
        Assert.Equal([ADManager.AdResult.ShowFailed, ADManager.AdResult.Success], results);
    }

    [Fact]
    public void A_video_that_was_left_early_can_be_started_again()
    {
        _studio.End = ADManager.AdResult.Cancel;
        var slot = new VideoSlot("g1", _studio);
        var results = new List<ADManager.AdResult>();
        slot.LoadAd();
        slot.ShowAd(results.Add);
        Assert.True(slot.IsLoaded);
        Assert.Equal([ADManager.AdResult.Cancel], results);
    }

    [Fact]
    public void A_video_between_two_screens_can_be_left_and_is_loaded_again_soon()
    {
        _studio.End = ADManager.AdResult.Cancel;
        var slot = new VideoSlot("interstitial", _studio, VideoKind.Interstitial);
        var results = new List<ADManager.AdResult>();
        slot.LoadAd();
        slot.ShowAd(results.Add);
        Assert.Equal([ADManager.AdResult.Success], results);
        _studio.Error = AdLoadError.Network;
        Pass(1300);
        Assert.Equal([30, 600, 600], _studio.Asked.Zip(_studio.Asked.Skip(1), static (from, to) => (int)(to - from) / 10 * 10));
    }

    [Fact]
    public void The_videos_of_the_fair_take_turns()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        var seen = new List<string>();
        for (var i = 0; i < 4; i++)
        {
            UISampleAd.Show(static _ => { });
            visitor.Wait(0.1f);
            seen.Add(visitor.Find("headline")!.Require<Text>().Key);
            visitor.World.Root.Find<UISampleAd>()!.Node.Destroy();
        }
        Assert.Equal((3, seen[0]), (seen.Distinct().Count(), seen[3]));
    }

    [Fact]
    public void A_place_has_no_second_video_for_half_an_hour()
    {
        using var visitor = new Visitor();
        visitor.Enter();
        var slot = new VideoSlot("g1", new SampleAdvertiser());
        slot.LoadAd();
        slot.ShowAd(static _ => { });
        visitor.Wait(10);
        Assert.False(slot.IsLoaded);
        Pass(1100);
        Assert.InRange(slot.SecondsLeft, 600, 800);
        Pass(600);
        Assert.False(slot.IsLoaded);
        Pass(200);
        Assert.True(slot.IsLoaded);
    }

    [Fact]
    public void Videos_are_for_players_who_have_paid_nothing_and_are_online()
    {
        var videos = new Node(World.Current, "videos").Add<ADManager>();
        videos.Initialize(_studio);
        Assert.False(videos.CanShow(ADManager.SuffixG1));
        Pass(60);
        Assert.True(videos.CanShow(ADManager.SuffixG1) && videos.CanShow(ADManager.SuffixLobbyAdReward));
        _studio.IsInReach = false;
        Assert.False(videos.CanShow(ADManager.SuffixG1));
        _studio.IsInReach = true;
        // Players who have only paid with pocket money still get videos.
        Global.UpdatePlayer(new() { purchasedShopItemDataList = [new() { id = 1 }] });
        Assert.True(videos.CanShow(ADManager.SuffixG1));
        Global.UpdatePlayer(new() { purchasedShopItemDataList = [new() { id = 1, transactionID = "a" }] });
        Assert.False(videos.CanShow(ADManager.SuffixG1));
    }
}
