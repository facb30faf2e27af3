namespace Fernwick;

/// Lets one element after another yawn while the board rests.
public sealed class InGameYawnElementManager : Component
{
    public void AddElement(uint elementUID) { }
    public void RemoveElement(uint elementUID) { }
}
