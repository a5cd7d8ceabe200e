/*
 * Connects the client to a server process through real sockets, while the default proxy of the
 * whole process points to an address that should not be used. The single test signs in, kills the
 * server and expects a message about it, then tries to connect to the dead address and expects
 * another.
 */
namespace Korvo.Tests.Net;

using System.Net;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Net;
using Korvo.Protocol;
using Korvo.Tests.Server;

/// <summary>Tests the client with a server in another process, and with a proxy that does not work.</summary>
public sealed class RealSocketTests : IDisposable
{
    readonly string _folder = Directory.CreateTempSubdirectory("korvo-").FullName;
    /// <summary>
    /// Field initializers run before the constructor's body, so this still holds the proxy that
    /// Dispose has to restore for other tests.
    /// </summary>
    readonly IWebProxy _proxy = HttpClient.DefaultProxy;

    public RealSocketTests() => HttpClient.DefaultProxy = new WebProxy("http://127.0.0.1:9");

    public void Dispose()
    {
        HttpClient.DefaultProxy = _proxy;
        Directory.Delete(_folder, true);
    }

    [Fact]
    public void The_client_signs_in_and_notices_when_the_server_stops()
    {
        using var server = new ServerProcess(_folder, "--content", Path.Combine(BuiltContent.Folder, "server"));
        using var pair = new ClientServerPair(server.Address).SignIn();
        Assert.Equal(GameScene.TOWN, pair.GetService<InitialGameScene>().GameScene.Value);
        Assert.NotEmpty(pair.GetService<DynamicConfig>().CraftRecipesMap);
        Assert.NotEmpty(pair.GetService<PlayerCurrencies>().AllResources);
        pair.WaitUntil(() => pair.Log.Exists(line => line.Contains("Time updated")), "the server's clock");

        string message = null;
        // The handler stays subscribed, so it also reports the failed connection below, after the
        // message was reset to null.
        pair.GetService<MetaServerInitController>().OnClose += (text, _) => message = text;
        server.Kill();
        pair.WaitUntil(() => message != null, "the end of the connection");
        Assert.Equal("message.disconnect_from_server", message);

        // The server no longer replies, and the client must notice that instead of waiting forever.
        message = null;
        pair.GetService<MetaServerInitController>().Connect($"ws://{server.Address}", new LoginDto(), (_, _) => { });
        pair.WaitUntil(() => message != null, "the failed connection");
    }
}
