namespace Fernwick;

/// <summary>The player's choice of sounds and music, kept on this device.</summary>
public static class AudioManager
{
    const string ControllerPath = "AudioController/AudioController";

    /// <summary>Turns each category of sounds on or off. Everything except the music counts as sound effects.</summary>
    public static void Apply(PlayerNotes notes)
    {
        foreach (var category in Resources.Current.Load<SoundController>(ControllerPath)?.Categories ?? [])
        {
            var isOn = category.Name == Sounds.Music ? notes.isOnBgm : notes.isOnSfx;
            World.Current.Sounds.Category(category.Name).Volume = isOn ? category.Volume : 0;
        }
    }

    public static void SetEnabledSfx(bool isOn) => Change(notes => notes.isOnSfx = isOn);
    public static void SetBgmEnabled(bool isOn) => Change(notes => notes.isOnBgm = isOn);

    static void Change(Action<PlayerNotes> change) => Global.ChangeNotes(change + Apply);
}
