namespace Fernwick;

/// Marks a text that speaks of double time, so that a template or a tool finds them all. It does nothing by itself.
public sealed class UIHotTimeText : Component;
