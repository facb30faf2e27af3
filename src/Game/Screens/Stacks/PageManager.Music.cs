namespace Fernwick;

/// <summary>Plays the music of the page that is shown.</summary>
public sealed partial class PageManager
{
    /// <summary>Name of the music that a page started last; empty for silence.</summary>
    string _currBgmID = "";

    void UpdateBgm(APage page)
    {
        if (page.BgmID != "") PlayBgm(page.BgmID);
        else if (page.BgmCheckType == BgmCheckType.Stop) StopBgm();
        else if (page is { BgmCheckType: BgmCheckType.Check, PageData: { } data })
        {
            if (data.BgmID == "") data.BgmID = _currBgmID;
            else PlayBgm(data.BgmID);
        }
    }

    /// <summary>Fades over to this music. If the music plays already, it goes on.</summary>
    void PlayBgm(string bgmID)
    {
        World.Sounds.Play(bgmID);
        _currBgmID = bgmID;
    }

    void StopBgm()
    {
        if (_currBgmID != "") World.Sounds.Stop(_currBgmID);
        _currBgmID = "";
    }
}
