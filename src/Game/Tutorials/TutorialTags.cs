namespace Fernwick;

/// Tags by which lessons find their own parts on the screen.
public static class TutorialTags
{
    public const string TUTORIALPARENT = "TutorialParent";
    public const string TUTORIALSCREENPARENT = "TutorialScreenParent";
    public const string FINGER = "Finger";
}
