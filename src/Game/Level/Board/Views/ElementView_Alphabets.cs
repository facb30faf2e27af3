namespace Fernwick;

/// A box whose slots carry letters.
public sealed class ElementView_Alphabets : ElementView_SubStages
{
    /// Pictures of the letters, one for each slot.
    readonly List<Sprite> _alphabetSprites = [];

    /// `alphabetIDList`: a letter for each slot that is left.
    public void SetAlphabets(List<AlphabetID> alphabetIDList)
    {
        for (var i = 0; i < alphabetIDList.Count; i++)
            if (GetRemainColorInfoAt(i) is { } slot)
                _alphabetSprites[_colorInfos.IndexOf(slot)].Picture = ElementView_Alphabet.PictureOf(alphabetIDList[i]);
    }
}
