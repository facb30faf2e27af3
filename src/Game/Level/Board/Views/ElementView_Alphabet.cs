namespace Fernwick;

/// <summary>Shows a letter.</summary>
public sealed class ElementView_Alphabet : ElementView
{
    readonly Sprite _alphabetSprite = null!;

    public void SetAlphabet(AlphabetID alphabetID) => _alphabetSprite.Picture = PictureOf(alphabetID);

    internal static Picture? PictureOf(AlphabetID letter) =>
        letter == AlphabetID.None ? null : Picture.Get($"blockers/letter_{letter.ToString().ToLowerInvariant()}");
}
