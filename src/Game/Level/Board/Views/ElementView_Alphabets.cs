namespace Fernwick;

/// Its slots carry letters.
public sealed class ElementView_Alphabets : ElementView_SubStages
{
    /// One for each slot.
    readonly List<Sprite> _alphabetSprites = [];

    /// One for each slot that still stands.
    public void SetAlphabets(List<AlphabetID> alphabetIDList)
    {
        for (var i = 0; i < alphabetIDList.Count; i++)
            if (GetRemainColorInfoAt(i) is { } slot)
                _alphabetSprites[_colorInfos.IndexOf(slot)].Picture = ElementView_Alphabet.PictureOf(alphabetIDList[i]);
    }
}
