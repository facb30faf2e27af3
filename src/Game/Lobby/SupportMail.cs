using System.Runtime.InteropServices;

namespace Fernwick;

/// <summary>Opens an e-mail to the support. Facts about the game and the player stand below the player's own words.</summary>
static class SupportMail
{
    /// <summary>E-mail address of the support; empty if there is none.</summary>
    public static string Address => ConstDataManager.I.Data.supportEmail;

    /// <summary>Returns false if this computer has no program for e-mails.</summary>
    public static bool Write(World world) => world.App.OpenAddress(MakeAddress(Global.Player!, Global.Notes!));

    internal static string MakeAddress(PlayerView player, PlayerNotes notes) =>
        $"mailto:{Address}?subject=&body={Uri.EscapeDataString(MakeBody(player, notes))}";

    static string MakeBody(PlayerView player, PlayerNotes notes) => $"""
        {StringDataManager.I.GetString("common.service_email_message")}





        ==============================
        Game Name : Fernwick Fair
        User ID : {Cipher.Encrypt(player.UserUID ?? "")}
        Game Version : {GameBuild.ApplicationVersion}
        Version Updated Time : {notes.currentVersionUpdatedTicks}
        Current Level : {player.Level}
        Country Code : {notes.countryCode}
        Language Code : {World.Current.App.Language}
        Device Model : {RuntimeInformation.OSArchitecture}
        OS : {RuntimeInformation.OSDescription}
        Device Time : {DateTime.UtcNow.Ticks}
        Nickname : {player.Contests.nickName}
        Login : {string.Join(", ", CloudLink.I.Providers.SignedInWith)}
        Episode : {player.MergeData?.currentEpisodeID ?? 0}
        ==============================

        """;
}
