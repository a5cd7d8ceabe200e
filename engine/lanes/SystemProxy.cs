namespace Korvo.Engine;

using System.Net;

/// <summary>
/// The system's proxy, except for what runs on this machine: a proxy cannot reach that, and must not see its tokens.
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
