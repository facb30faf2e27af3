namespace Fernwick;

/// Plays the music of the page that is shown.
public sealed partial class PageManager
{
    /// Name of the music that a page started last; empty for silence.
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

    /// Fades over to this music. If the music plays already, it goes on.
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
