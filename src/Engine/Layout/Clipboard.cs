namespace Engine;

/// The text that was copied last. Without a window it stays in this world.
public class Clipboard
{
    public virtual string Text { get; set; } = "";
}
