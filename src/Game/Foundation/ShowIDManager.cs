namespace Fernwick;

/// Is on while something is about to be shown at the fair. Screens that open by themselves wait for that.
public sealed class ShowIDManager : ACallIDHolder<ShowIDManager>;
