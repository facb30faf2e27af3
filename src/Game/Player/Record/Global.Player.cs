namespace Fernwick;

public partial class Global
{
    /// The player as screens see them. Null until the record is loaded.
    public static PlayerView? Player => World.Current.Find<PlayerView>();
    public static void SetPlayer(PlayerView? player)
    {
        World.Current.Set(player);
        if (player is not null) LocalSaveManager.I?.AllowNewCopies();
    }

    /// Updates the `PlayerView` that screens already have.
    public static void UpdatePlayer(PlayerRecord record)
    {
        if (Player is null) SetPlayer(new());
        Player!.SetInfo(record);
    }

    /// Logs the player's ID in the encrypted form that players see and send to the support.
    public static void PrintUserUID()
    {
        if (Player is { } player) Log.Info("System", $"encryptedUserUID : {Cipher.Encrypt(player.UserUID ?? "")}");
    }

    public static PlayerNotes? Notes => NotesKeeper.I?.GetNotes();

    /// Changes and saves what this device remembers of the player. During a protocol, the change is saved together with the record, or not at all.
    public static void ChangeNotes(Action<PlayerNotes> change) => NotesKeeper.I?.Change([change]);

    public static TemporaryInfoManager TemporaryInfoManager => World.Current.GetOrMake<TemporaryInfoManager>();
}
