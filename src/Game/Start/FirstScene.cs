namespace Fernwick;

/// <summary>Opens the title page when the game starts.</summary>
public sealed partial class FirstScene : Component
{
    protected override void OnStart()
    {
        if (!PlaysItself()) PageManager.I.Push(PageID.Intro, false);
    }

    /// <summary>Returns true if the start arguments ask for automatic players: then there is no title.</summary>
    private partial bool PlaysItself();
}
