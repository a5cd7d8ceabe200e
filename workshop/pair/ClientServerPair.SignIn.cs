/*
 * Signs the client in through its own services: it discovers the server, gets a token, logs in and
 * requests the player's stage. The order matters, because later steps read what earlier ones left
 * in shared services, such as the host data that discovery stores for the token request. Each step
 * sends first and then runs frames in WaitUntil until its callback or signal has set a result. A
 * wait that takes too many frames throws a TimeoutException instead of returning an error.
 */
namespace Korvo.Workshop;

using System.Text;
using Korvo.Core;
using Korvo.Core.Signals;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Game.Player;
using Korvo.Net;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Settings;
using static Korvo.Const.SocialConst;

// A fast sign-in for tests of models, without loading a scene or opening a window.
public sealed partial class ClientServerPair
{
    /// <summary>Signs in, from the discovery of the server until the client knows its first scene.</summary>
    public ClientServerPair SignIn()
    {
        string error = SignInOrGetError();
        return error == "" ? this : throw new PlayException($"The sign-in failed: {error}");
    }

    /// <summary>Like <see cref="SignIn"/>, but returns the error, or an empty text if there is none.</summary>
    public string SignInOrGetError()
    {
        CreateNeighbours();
        DiscoverServer();
        string error = RequestToken();
        if (error == "")
            error = Login();
        if (error != "")
            return error;

        var stageRequest = new PlayerStageDTO { Token = GetService<MetaServerToken>().Token };
        var stageReply = SendRequest(RemoteEventName.player_stage, stageRequest);
        if (stageReply.Error != ServerError.OK)
            return stageReply.Error;

        // An OK reply is not the end: the scene is a separate value in the client, which may be
        // set some frames later.
        WaitUntil(() => GetService<InitialGameScene>().GameScene.HasValue, "the first scene");
        return "";
    }

    void DiscoverServer()
    {
        var hosts = GetService<HostController>();
        var config = GetService<SpecialReactiveProperty<GameConfig>>().Value;
        hosts.Init();
        HttpReply reply = null;
        string path = config.RealmPaths[0];
        string question = Json.Write(new { Version = config.CurrentVersion, Revision = config.VersionCode });
        AsyncServices.Http.Send(
            new()
            {
                Method = "POST",
                Url = $"{path}/{config.StatusServerSubPath}?isLocal=False",
                Body = Encoding.UTF8.GetBytes(question),
            },
            r => reply = r
        );
        WaitUntil(() => reply != null, "discovery");
        var found = Json.Read<ServerMetadata>(reply.Text);
        hosts.SetCurrentRealm(path);
        hosts.SetRealmType(found.Environment);
        hosts.UpdateHostData(found);
    }

    string RequestToken()
    {
        // Null means no answer yet, and an empty text means success. The wait below relies on this
        // difference.
        string error = null;
        var request = new AuthRequestModel
        {
            AppId = GetService<HostController>().CurrentConnectData.Host.AppId,
            Credential = new(CredentialType.DEVICE, GetService<LoginData>().DeviceId),
        };
        GetService<MetaServerInitController>().AsyncUpdateTokenIfNeed(request, e => error = e);
        WaitUntil(() => error != null, "the token");
        return error;
    }

    string Login()
    {
        var hosts = GetService<HostController>();
        hosts.UpdateRealmData();
        // The login below takes its host from the realm, so the realm must be available first.
        WaitUntil(() => hosts.CurrentConnectData.IsRealmAvailable, "an open realm");

        string error = null;
        // Success arrives as a signal, but a failure through the callback of Connect. Subscribing
        // before connecting ensures that no early signal is missed, and ??= keeps an error that
        // came first.
        using var loggedIn = GetService<GameMessenger>().Subscribe<LoginSignal>(_ => error ??= "");
        var login = new LoginDto { DeviceCode = new DeviceCode().Code, ConfigCode = ConfigClientLogic.GetClientHash() };
        GetService<MetaServerInitController>()
            .Connect(hosts.CurrentConnectData.Realm.Host, login, (message, _) => error = message);
        WaitUntil(() => error != null, "the login");
        return error;
    }
}
