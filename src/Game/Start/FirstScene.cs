namespace Fernwick;

/// Where the game begins: its first picture stands while the rest is made.
public sealed partial class FirstScene : Component
{
    protected override void OnStart()
    {
        if (!PlaysItself()) PageManager.I.Push(PageID.Intro, false);
    }

    /// Whether somebody asked for it.
    private partial bool PlaysItself();
}
