namespace Fernwick;

/// On while something is about to be shown in the fair: what opens by itself waits for it.
public sealed class ShowIDManager : ACallIDHolder<ShowIDManager>;
