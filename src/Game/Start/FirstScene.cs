namespace Fernwick;

/// Opens the title page when the game starts.
public sealed partial class FirstScene : Component
{
    protected override void OnStart()
    {
        if (!PlaysItself()) PageManager.I.Push(PageID.Intro, false);
    }

    /// Returns true if the start arguments ask for automatic players: then there is no title.
    private partial bool PlaysItself();
}
