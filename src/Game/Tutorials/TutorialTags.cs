namespace Fernwick;

/// By these tags lessons find again what they have put there.
public static class TutorialTags
{
    public const string TUTORIALPARENT = "TutorialParent";
    public const string TUTORIALSCREENPARENT = "TutorialScreenParent";
    public const string FINGER = "Finger";
}
