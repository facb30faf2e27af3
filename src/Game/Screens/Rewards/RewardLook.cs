namespace Fernwick;

/// <summary>Options for showing a reward.</summary>
public sealed record RewardLook
{
    public RewardBoxType Box { get; init; } = RewardBoxType.Fix;

    /// <summary>Called with the box, to add something to it.</summary>
    public Action<Node>? DressBox { get; init; }

    /// <summary>The box opens when this wait is over.</summary>
    public Wait? After { get; init; }

    /// <summary>True if the player has claimed the reward by a button, and needs no second one.</summary>
    public bool IsClaimed { get; init; }

    /// <summary>Keeps the box until a touch, even if it would close by itself.</summary>
    public bool Waits { get; init; }

    /// <summary>True if the box closes by itself after some time. All others wait for a touch.</summary>
    public bool GoesByItself => Places is not null || IsClaimed && !Waits && Box is RewardBoxType.Fix or RewardBoxType.NoTapToContinue;

    /// <summary>Factor by which the reward was multiplied, which is shown, too.</summary>
    public int MultiCount { get; init; } = 1;

    /// <summary>Words of the reward's giver.</summary>
    public string Words { get; init; } = "";

    /// <summary>For a reward from several givers: the name below each thing that only one of them has given.</summary>
    public Dictionary<RewardIconType, string> Givers { get; init; } = [];

    /// <summary>Positions from `UIReward.PlacesIn`, if the player has already seen the whole reward there:
    /// then no box opens, and each part flies from its place.</summary>
    public Dictionary<RewardIconType, Vector2>? Places { get; init; }

    /// <summary>Positions like `Places`, but used only if the reward is too small for a box.</summary>
    public Dictionary<RewardIconType, Vector2>? SmallPlaces { get; init; }
}
