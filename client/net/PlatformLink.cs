namespace Korvo.Net;

using System.Globalization;
using System.Text;
using Korvo.Const;
using Korvo.Settings;

/// <summary>
/// Makes addresses of the web platform at which the player is signed in already. They hold the token: never log one.
/// </summary>
public static class PlatformLink
{
    const string RegionalRealm = "cis";
    const string OwnPage = "korvo:";

    /// <summary>
    /// The address of a page. Where others could read it on its way, it comes without the token: the player is a
    /// stranger there.
    /// </summary>
    public static string Make(ConnectData connection, string token, string page, GameConfig config)
    {
        string site = Uri.UnescapeDataString(connection.Host.PlatformHost ?? "");
        bool isRegional = connection.Realm?.AppId?.Contains(RegionalRealm) ?? false;
        if (
            isRegional
            && !string.IsNullOrEmpty(config.PlatformMainURL)
            && !string.IsNullOrEmpty(config.PlatformRegionalURL)
        )
            site = $"{site}/".Replace(config.PlatformMainURL, config.PlatformRegionalURL).TrimEnd('/');
        return IsPrivate(site)
            ? string.Format(
                CultureInfo.InvariantCulture,
                SocialConst.SIGN_OUT_LINK,
                site,
                token,
                Escape(page),
                connection.Host.AppId
            )
            : $"{site}/{page.TrimStart('/')}";
    }

    /// <summary>Where the platform begins when it is shown inside the game.</summary>
    public static string MakeWebView(ConnectData connection, string token, GameConfig config)
    {
        string site = Uri.UnescapeDataString(config.PlatformWebViewURL);
        return IsPrivate(site)
            ? string.Format(CultureInfo.InvariantCulture, SocialConst.PLATFORM_LINK, site, token, connection.Host.AppId)
            : site;
    }

    /// <summary>A link from data: "korvo:news" is a page of the platform, any other address stays as it is.</summary>
    public static string Complete(string link, ConnectData connection, string token, GameConfig config) =>
        link.StartsWith(OwnPage, StringComparison.Ordinal)
            ? Make(connection, token, link[OwnPage.Length..], config)
            : link;

    /// <summary>Whether nobody on the way can read what is asked.</summary>
    static bool IsPrivate(string site) =>
        Uri.TryCreate(site, UriKind.Absolute, out var address)
        && (address.Scheme == Uri.UriSchemeHttps || address.IsLoopback);

    // The page may come from data: it must not add parameters of its own beside the token. Ordinary paths stay as they
    // are.
    static string Escape(string page)
    {
        var text = new StringBuilder();
        foreach (char c in page)
            if (c is '&' or '#' || char.IsWhiteSpace(c) || char.IsControl(c))
                text.Append(Uri.EscapeDataString(c.ToString()));
            else
                text.Append(c);
        return text.ToString();
    }
}
