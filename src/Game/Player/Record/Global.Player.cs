namespace Fernwick;

public partial class Global
{
    /// <summary>The player as screens see them. Null until the record is loaded.</summary>
    public static PlayerView? Player => World.Current.Find<PlayerView>();
    public static void SetPlayer(PlayerView? player)
    {
        World.Current.Set(player);
        if (player is not null) LocalSaveManager.I?.AllowNewCopies();
    }

    /// <summary>Updates the `PlayerView` that screens already have.</summary>
    public static void UpdatePlayer(PlayerRecord record)
    {
        if (Player is null) SetPlayer(new());
        Player!.SetInfo(record);
    }

    /// <summary>Logs the player's ID in the encrypted form that players see and send to the support.</summary>
    public static void PrintUserUID()
    {
        if (Player is { } player) Log.Info("System", $"encryptedUserUID : {Cipher.Encrypt(player.UserUID ?? "")}");
    }

    public static PlayerNotes? Notes => NotesKeeper.I?.GetNotes();

    /// <summary>Changes and saves what this device remembers of the player.
    /// During a protocol, the change is saved together with the record, or not at all.</summary>
    public static void ChangeNotes(Action<PlayerNotes> change) => NotesKeeper.I?.Change([change]);

    public static TemporaryInfoManager TemporaryInfoManager => World.Current.GetOrMake<TemporaryInfoManager>();
}
