namespace Korvo.Networking;

using System.Net.Security;

/// <summary>
/// Decides on the certificate of every server that is asked over HTTPS. Despite its name it forgives nothing.
/// </summary>
public static class ForceAcceptAll
{
    /// <param name="faults">
    /// What the platform has found: a chain without a trusted root, a time outside its validity, another host's name.
    /// </param>
    public static bool ValidateCertificate(SslPolicyErrors faults) => faults == SslPolicyErrors.None;
}
