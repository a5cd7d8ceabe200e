namespace Korvo.Engine;

using System.Net;

/// <summary>
/// Uses the system's proxy, except for servers on this machine. A proxy cannot reach them, and must not see their
/// access tokens.
/// </summary>
sealed class SystemProxy : IWebProxy
{
    public ICredentials Credentials
    {
        get => HttpClient.DefaultProxy.Credentials;
        set => HttpClient.DefaultProxy.Credentials = value;
    }

    public Uri GetProxy(Uri destination) =>
        destination.IsLoopback ? null : HttpClient.DefaultProxy.GetProxy(destination);

    public bool IsBypassed(Uri host) => host.IsLoopback || HttpClient.DefaultProxy.IsBypassed(host);
}
