namespace Fernwick;

/// The player's choice of sounds and music, kept on this device.
public static class AudioManager
{
    const string ControllerPath = "AudioController/AudioController";

    /// Everything but the music counts as sounds. How loud a category is when it is on stands in the template.
    public static void Apply(UserInfo user)
    {
        foreach (var category in Resources.Current.Load<SoundController>(ControllerPath)?.Categories ?? [])
        {
            var isOn = category.Name == Sounds.Music ? user.isOnBgm : user.isOnSfx;
            World.Current.Sounds.Category(category.Name).Volume = isOn ? category.Volume : 0;
        }
    }

    public static void SetEnabledSfx(bool isOn) => Change(user => user.isOnSfx = isOn);
    public static void SetBgmEnabled(bool isOn) => Change(user => user.isOnBgm = isOn);

    static void Change(Action<UserInfo> change) => Global.ChangeUserInfo(change + Apply);
}
