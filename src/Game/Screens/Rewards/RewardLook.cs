namespace Fernwick;

/// Options for showing a reward.
public sealed record RewardLook
{
    public RewardBoxType Box { get; init; } = RewardBoxType.Fix;

    /// Called with the box, to add something to it.
    public Action<Node>? DressBox { get; init; }

    /// The box opens when this wait is over.
    public Wait? After { get; init; }

    /// True if the player has claimed the reward by a button, and needs no second one.
    public bool IsClaimed { get; init; }

    /// Keeps the box until a touch, even if it would close by itself.
    public bool Waits { get; init; }

    /// True if the box closes by itself after some time. All others wait for a touch.
    public bool GoesByItself => Places is not null || IsClaimed && !Waits && Box is RewardBoxType.Fix or RewardBoxType.NoTapToContinue;

    /// Factor by which the reward was multiplied, which is shown, too.
    public int MultiCount { get; init; } = 1;

    /// Words of the reward's giver.
    public string Words { get; init; } = "";

    /// For a reward from several givers: the name below each thing that only one of them has given.
    public Dictionary<RewardIconType, string> Givers { get; init; } = [];

    /// Positions from `UIReward.PlacesIn`, if the player has already seen the whole reward there: then no box opens, and each part flies from its
    /// place.
    public Dictionary<RewardIconType, Vector2>? Places { get; init; }

    /// Positions like `Places`, but used only if the reward is too small for a box.
    public Dictionary<RewardIconType, Vector2>? SmallPlaces { get; init; }
}
