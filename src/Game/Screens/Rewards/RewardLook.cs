namespace Fernwick;

/// How something is shown that the player has got.
public sealed record RewardLook
{
    public RewardBoxType Box { get; init; } = RewardBoxType.Fix;

    /// A box may show more than itself.
    public Action<Node>? DressBox { get; init; }

    /// What is seen before it.
    public Wait? After { get; init; }

    /// What was claimed by a button needs no second one.
    public bool IsClaimed { get; init; }

    /// Until a touch, also where a box without a look of its own would go by itself.
    public bool Waits { get; init; }

    /// Once it was seen. All others wait for a touch.
    public bool GoesByItself => Places is not null || IsClaimed && !Waits && Box is RewardBoxType.Fix or RewardBoxType.NoTapToContinue;

    /// What was given several times over says so.
    public int MultiCount { get; init; } = 1;

    /// Of whoever gives it.
    public string Words { get; init; } = "";

    /// Where several give: whose each thing is that only one of them has brought. It stands below it.
    public Dictionary<RewardIconType, string> Givers { get; init; } = [];

    /// From `UIReward.PlacesIn` where the player has claimed it and seen all of it: it only goes from there to where it belongs.
    public Dictionary<RewardIconType, Vector2>? Places { get; init; }

    /// The same, for what is worth no look.
    public Dictionary<RewardIconType, Vector2>? SmallPlaces { get; init; }
}
