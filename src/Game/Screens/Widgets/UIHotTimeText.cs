namespace Fernwick;

/// Marks texts about double time, so that templates and tools find them. Does nothing by itself.
public sealed class UIHotTimeText : Component;
