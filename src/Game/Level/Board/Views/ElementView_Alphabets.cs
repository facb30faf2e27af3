namespace Fernwick;

/// Its slots carry letters.
public sealed class ElementView_Alphabets : ElementView_SubStages
{
    readonly List<Sprite> _alphabetSprites = [];

    public void SetAlphabets(List<AlphabetID> alphabetIDList)
    {
        for (var i = 0; i < Math.Min(_alphabetSprites.Count, alphabetIDList.Count); i++)
            _alphabetSprites[i].Picture = ElementView_Alphabet.PictureOf(alphabetIDList[i]);
    }
}
