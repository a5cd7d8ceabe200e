/*
 * Checks over a real TLS connection on the loopback interface when the HTTP transport accepts a
 * server certificate. Each case creates a self-signed certificate, serves one connection with it
 * on a background task and sends a request from the test thread. The test compares both ends: the
 * reply that the client got, and whether a request reached the server.
 */
namespace Korvo.Tests.Engine;

using System.Net;
using System.Net.Security;
using System.Net.Sockets;
using System.Security.Authentication;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using Korvo.Engine;

public sealed class CertificateTests
{
    [Theory]
    [InlineData("127.0.0.1", 1, true, true)]
    [InlineData("127.0.0.1", 1, false, false)]
    [InlineData("127.0.0.1", -1, true, false)]
    [InlineData("127.0.0.2", 1, true, false)]
    public async Task Only_a_trusted_and_valid_certificate_for_the_host_is_accepted(
        string host,
        int daysLeft,
        bool isTrusted,
        bool isAccepted
    )
    {
        using var certificate = NewCertificate(host, daysLeft);
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        var serving = Task.Run(() => Serve(listener, certificate), TestContext.Current.CancellationToken);

        // Trusting a self-signed certificate takes a custom root store that contains it. Without a
        // policy, nothing vouches for it.
        using var transport = new ThreadedHttpTransport(
            !isTrusted
                ? null
                : new()
                {
                    TrustMode = X509ChainTrustMode.CustomRootTrust,
                    CustomTrustStore = { certificate },
                    RevocationMode = X509RevocationMode.NoCheck,
                }
        );
        HttpReply reply = null;
        transport.Send(new() { Url = $"https://{listener.LocalEndpoint}/" }, r => reply = r);
        // The reply is picked up by running callbacks on this thread, so the wait has to pump
        // them.
        Assert.True(
            SpinWait.SpinUntil(
                () =>
                {
                    transport.RunCallbacks();
                    return reply != null;
                },
                60_000
            )
        );

        Assert.Equal(isAccepted ? 200 : 0, reply.Status);
        Assert.Equal(isAccepted ? "hello" : "", reply.Text);
        // A refused certificate must also keep the request from being sent.
        Assert.Equal(
            isAccepted,
            await serving.WaitAsync(TimeSpan.FromMinutes(1), TestContext.Current.CancellationToken)
        );
    }

    static X509Certificate2 NewCertificate(string host, int daysLeft)
    {
        using var key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        var request = new CertificateRequest("CN=" + host, key, HashAlgorithmName.SHA256);
        var names = new SubjectAlternativeNameBuilder();
        names.AddIpAddress(IPAddress.Parse(host));
        request.CertificateExtensions.Add(names.Build());
        // The start lies ten days back so that an end of -1 days still comes after it.
        return request.CreateSelfSigned(DateTimeOffset.UtcNow.AddDays(-10), DateTimeOffset.UtcNow.AddDays(daysLeft));
    }

    /// <summary>Accepts a connection. True if a request has arrived over it.</summary>
    static bool Serve(TcpListener listener, X509Certificate2 certificate)
    {
        using var client = listener.AcceptTcpClient();
        using var stream = new SslStream(client.GetStream());
        try
        {
            stream.AuthenticateAsServer(certificate);
            // Zero bytes mean that the client closed the connection without a request.
            if (stream.Read(new byte[4096]) == 0)
                return false;
            stream.Write("HTTP/1.1 200 OK\r\nContent-Length: 5\r\n\r\nhello"u8);
            return true;
        }
        catch (Exception e) when (e is IOException or AuthenticationException)
        {
            return false;
        }
    }
}
