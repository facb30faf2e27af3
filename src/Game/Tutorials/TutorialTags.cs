namespace Fernwick;

/// <summary>Tags by which lessons find their own parts, such as the finger, on the screen.</summary>
public static class TutorialTags
{
    public const string TutorialParent = "TutorialParent";
    public const string TutorialScreenParent = "TutorialScreenParent";
    public const string Finger = "Finger";
}
