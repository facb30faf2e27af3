namespace Fernwick;

/// <summary>A box whose slots show letters.</summary>
public sealed class ElementView_Alphabets : ElementView_SubStages
{
    /// <summary>Pictures of the letters, one for each slot.</summary>
    readonly List<Sprite> _alphabetSprites = [];

    /// <summary>`alphabetIDList`: the letters of the slots that are left.</summary>
    public void SetAlphabets(List<AlphabetID> alphabetIDList)
    {
        for (var i = 0; i < alphabetIDList.Count; i++)
            if (GetRemainColorInfoAt(i) is { } slot)
                _alphabetSprites[_colorInfos.IndexOf(slot)].Picture = ElementView_Alphabet.PictureOf(alphabetIDList[i]);
    }
}
