namespace Fernwick;

/// <summary>The player's switches for sounds and music.</summary>
public sealed class UISoundSettings : Component
{
    UIToggle _sfx = null!, _bgm = null!;

    protected override void OnCreate()
    {
        _sfx.OnBtnClicked += AudioManager.SetEnabledSfx;
        _bgm.OnBtnClicked += AudioManager.SetBgmEnabled;
    }

    protected override void OnEnable()
    {
        _sfx.Select(Global.Notes?.isOnSfx ?? true);
        _bgm.Select(Global.Notes?.isOnBgm ?? true);
    }
}
