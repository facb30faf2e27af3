namespace Fernwick;

/// The general one, without any look. A popup can interrupt a hold on it while it is open.
public sealed class TopDimmer : ADimmer<TopDimmer>;

/// For the steps of a tutorial.
public sealed class TutorialDimmer : ADimmer<TutorialDimmer>;
