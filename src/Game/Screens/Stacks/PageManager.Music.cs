namespace Fernwick;

/// The music follows the page that is shown.
public sealed partial class PageManager
{
    /// Last started by a page; empty for silence.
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

    /// The sounds let a tune that plays already go on, and another one take over softly.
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
