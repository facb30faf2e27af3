namespace Fernwick;

/// A box whose slots show letters.
public sealed class ElementView_Alphabets : ElementView_SubStages
{
    /// Pictures of the letters, one for each slot.
    readonly List<Sprite> _alphabetSprites = [];

    /// `alphabetIDList`: the letters of the slots that are left.
    public void SetAlphabets(List<AlphabetID> alphabetIDList)
    {
        for (var i = 0; i < alphabetIDList.Count; i++)
            if (GetRemainColorInfoAt(i) is { } slot)
                _alphabetSprites[_colorInfos.IndexOf(slot)].Picture = ElementView_Alphabet.PictureOf(alphabetIDList[i]);
    }
}
