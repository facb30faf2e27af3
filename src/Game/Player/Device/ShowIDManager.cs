namespace Fernwick;

/// Whether the lobby is showing something by itself that must not be interrupted.
public sealed class ShowIDManager : AHeldByIDs<ShowIDManager>;
