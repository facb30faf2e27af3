namespace Fernwick;

/// A power-up on the board: goes off when it is tapped or hit.
public abstract class ABE_PowerUp : ABaseElement;
