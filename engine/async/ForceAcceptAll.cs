namespace Korvo.Networking;

using System.Net.Security;

/// <summary>Checks the certificates of HTTPS servers. Despite the name, only valid certificates are accepted.</summary>
public static class ForceAcceptAll
{
    /// <param name="errors">
    /// The errors that the platform has found, for example an untrusted root or an expired certificate.
    /// </param>
    public static bool ValidateCertificate(SslPolicyErrors errors) => errors == SslPolicyErrors.None;
}
