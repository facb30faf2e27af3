namespace Fernwick;

public partial class Global
{
    /// What the screens see of the player. Empty until the record was loaded.
    public static PlayerView? Player => World.Current.Find<PlayerView>();
    public static void SetPlayer(PlayerView? player)
    {
        World.Current.Set(player);
        if (player is not null) LocalSaveManager.I?.TakeAsSound();
    }

    /// The screens keep the object they hold, and see the new state in it.
    public static void UpdatePlayer(PlayerRecord record)
    {
        if (Player is null) SetPlayer(new());
        Player!.SetInfo(record);
    }

    /// The log tells whose it is by the account ID that players see and send along when they ask for help.
    public static void PrintUserUID()
    {
        if (Player is { } player) Log.Info("System", $"encryptedUserUID : {Cipher.Encrypt(player.UserUID ?? "")}");
    }

    public static PlayerNotes? Notes => NotesKeeper.I?.GetNotes();

    /// Changes what this device remembers of the player, and keeps it. What a rule notes is kept with the record that it works on, or not at all.
    public static void ChangeNotes(Action<PlayerNotes> change) => NotesKeeper.I?.Change([change]);

    public static TemporaryInfoManager TemporaryInfoManager => World.Current.GetOrMake<TemporaryInfoManager>();
}
