namespace Fernwick;

/// <summary>Marks texts about double time, so that templates and tools find them. Does nothing by itself.</summary>
public sealed class UIHotTimeText : Component;
