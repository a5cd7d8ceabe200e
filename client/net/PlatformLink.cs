namespace Korvo.Net;

using System.Text;
using Korvo.Settings;

/// <summary>Makes addresses of the web platform at which the player is signed in already. They hold the token: never log one.</summary>
public static class PlatformLink
{
    const string RegionalRealm = "cis";

    public static string Make(ConnectData connection, string token, string page, GameConfig config)
    {
        string address =
            $"{Uri.UnescapeDataString(connection.Host.PlatformHost ?? "")}/token-auth?token={token}&redirect={Escape(page)}&app={connection.Host.AppId}";
        bool isRegional = connection.Realm?.AppId?.Contains(RegionalRealm) ?? false;
        return isRegional && !string.IsNullOrEmpty(config.PlatformMainURL) && !string.IsNullOrEmpty(config.PlatformRegionalURL)
            ? address.Replace(config.PlatformMainURL, config.PlatformRegionalURL) : address;
    }

    // The page may come from data: it must not add parameters of its own beside the token. Ordinary paths stay as they are.
    static string Escape(string page)
    {
        var text = new StringBuilder();
        foreach (char c in page)
            if (c is '&' or '#' || char.IsWhiteSpace(c) || char.IsControl(c)) text.Append(Uri.EscapeDataString(c.ToString()));
            else text.Append(c);
        return text.ToString();
    }
}
