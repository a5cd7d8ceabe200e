namespace Korvo.Net;

using System.Globalization;
using System.Text;
using Korvo.Const;
using Korvo.Settings;

/// <summary>Creates links to the web platform. They contain the player's token, so never log them.</summary>
public static class PlatformLink
{
    /// <summary>A part of the realm's app id, if the region has its own site.</summary>
    const string RegionalRealm = "cis";
    const string PlatformPagePrefix = "korvo:";

    /// <summary>
    /// Creates the link to a page. If the connection is not encrypted, the token is left out, so the player must sign
    /// in there.
    /// </summary>
    public static string CreateLink(ConnectData connection, string token, string page, GameConfig config)
    {
        string site = Uri.UnescapeDataString(connection.Host.PlatformHost ?? "");
        bool isRegional = connection.Realm?.AppId?.Contains(RegionalRealm) ?? false;
        bool hasRegionalSite =
            !string.IsNullOrEmpty(config.PlatformMainURL) && !string.IsNullOrEmpty(config.PlatformRegionalURL);
        if (isRegional && hasRegionalSite)
        {
            // Needs a slash at the end, because the configured main address may have one.
            site = $"{site}/".Replace(config.PlatformMainURL, config.PlatformRegionalURL).TrimEnd('/');
        }

        if (!CanReceiveToken(site))
            return $"{site}/{page.TrimStart('/')}";

        // Despite its name, this pattern signs the player in.
        return string.Format(
            CultureInfo.InvariantCulture,
            SocialConst.SIGN_OUT_LINK,
            site,
            token,
            EscapeParameters(page),
            connection.Host.AppId
        );
    }

    /// <summary>Creates the link to the platform's start page inside the game.</summary>
    public static string CreateWebViewLink(ConnectData connection, string token, GameConfig config)
    {
        // Like the platform's other addresses, this one can be percent-encoded.
        string site = Uri.UnescapeDataString(config.PlatformWebViewURL);
        return CanReceiveToken(site)
            ? string.Format(CultureInfo.InvariantCulture, SocialConst.PLATFORM_LINK, site, token, connection.Host.AppId)
            : site;
    }

    /// <summary>
    /// Converts links such as "korvo:news" to pages of the platform. Returns all other links unchanged.
    /// </summary>
    public static string Resolve(string link, ConnectData connection, string token, GameConfig config) =>
        link.StartsWith(PlatformPagePrefix, StringComparison.Ordinal)
            ? CreateLink(connection, token, link[PlatformPagePrefix.Length..], config)
            : link;

    /// <summary>Whether other people cannot read the token, because the connection is encrypted or local.</summary>
    static bool CanReceiveToken(string site) =>
        Uri.TryCreate(site, UriKind.Absolute, out var address)
        && (address.Scheme == Uri.UriSchemeHttps || address.IsLoopback);

    // Escapes characters that separate parameters, because the page may come from the server's data. Otherwise, it
    // could add its own parameters to the link.
    static string EscapeParameters(string page)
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
