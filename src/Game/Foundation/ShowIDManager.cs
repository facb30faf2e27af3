namespace Fernwick;

/// <summary>A switch that is on while something is about to be shown at the fair. Screens that open by themselves wait until it is off.</summary>
public sealed class ShowIDManager : ACallIDHolder<ShowIDManager>;
