using System.Runtime.InteropServices;

namespace Fernwick;

/// A letter to those who help players. What they need to know stands below the player's own words.
static class SupportMail
{
    /// None where nothing can send a letter.
    public static bool Write(World world) => world.App.OpenAddress(MakeAddress(Global.ServerUserInfo!, Global.UserInfo!));

    internal static string MakeAddress(ServerUserInfo player, UserInfo user) =>
        $"mailto:{ConstDataManager.I.Data.supportEmail}?subject=&body={Uri.EscapeDataString(MakeBody(player, user))}";

    static string MakeBody(ServerUserInfo player, UserInfo user) => $"""
        {StringDataManager.I.GetString("common.service_email_message")}





        ==============================
        Game Name : Fernwick Fair
        User ID : {ExtensionMethods.Encrypt(player.UserUID ?? "")}
        Game Version : {Common.ApplicationVersion}
        Version Updated Time : {user.currentVersionUpdatedTimeTicks}
        Current Level : {player.Level}
        Country Code : {user.countryCode}
        Language Code : {World.Current.App.Language}
        Device Model : {RuntimeInformation.OSArchitecture}
        OS : {RuntimeInformation.OSDescription}
        Device Time : {DateTime.UtcNow.Ticks}
        Nickname : {player.multiPlayInfo.nickName}
        Login : {string.Join(", ", FirebaseManager.I.LoggedInMethods)}
        Episode : {player.MergeInfo?.currentEpisodeID ?? 0}
        ==============================

        """;
}
