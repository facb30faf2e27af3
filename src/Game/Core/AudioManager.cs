namespace Fernwick;

/// The player's choice of sounds and music, kept on this device.
public static class AudioManager
{
    const string Effects = "SFX";

    public static void Apply(UserInfo user)
    {
        var sounds = World.Current.Sounds;
        sounds.Category(Effects).Volume = user.isOnSfx ? 1 : 0;
        sounds.Category(Sounds.Music).Volume = user.isOnBgm ? 1 : 0;
    }

    public static void SetEnabledSfx(bool isOn) => Change(user => user.isOnSfx = isOn);
    public static void SetBgmEnabled(bool isOn) => Change(user => user.isOnBgm = isOn);

    static void Change(Action<UserInfo> change)
    {
        if (Global.UserInfo is not { } user) return;
        change(user);
        Apply(user);
        UserLocalInfoManager.I.SaveUserInfo();
    }
}
