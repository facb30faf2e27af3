namespace Fernwick;

/// The fair: what lies behind the lobby, and its music.
public sealed class OutGameManager : SingletonMonoBehaviour<OutGameManager>
{
    TweenAnimation _fade = null!;

    public string CurrBgmName { get; private set; } = "";

    protected override void OnCreate()
    {
        base.OnCreate();
        _fade.Completed += Disable;
    }

    public void Enable()
    {
        _fade.Rewind();
        Node.Active = true;
    }

    public void Disable() => Node.Active = false;

    /// What lies behind it shows through more and more, until it is gone.
    public void FadeOut() => _fade.Restart();

    public void PlayBgm(string bgmName)
    {
        if (CurrBgmName != bgmName) StopBgm();
        CurrBgmName = bgmName;
        if (!World.Sounds.IsPlaying(bgmName)) World.Sounds.Play(bgmName);
    }

    /// The name stays, so that it can go on.
    public void StopBgm()
    {
        if (CurrBgmName != "") World.Sounds.Stop(CurrBgmName);
    }
}
