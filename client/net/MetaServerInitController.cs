namespace Korvo.Net;

using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Game.DTO;
using Korvo.Logging;
using Korvo.Remote;
using Korvo.Settings;

/// <summary>Opens the connection to the meta server, signs in on it, and tells when and why it has ended.</summary>
public sealed class MetaServerInitController(
    [Id("MetaSocket")] WebSocketClient metaClient,
    [Id("BattleSocket")] WebSocketClient battleClient,
    RemoteCommunication remoteCommunication,
    SpecialReactiveProperty<GameConfig> gameConfig,
    HostController hostController,
    MetaServerToken metaServerToken
) : IDisposable
{
    bool _isWasKickedByDevice;

    /// <summary>
    /// The connection has ended: the key of a text for the player, and whether another device has taken the account
    /// over.
    /// </summary>
    public event Action<string, bool> OnClose;

    /// <summary>A connection has been asked for since the start.</summary>
    public bool IsInited { get; private set; }

    /// <summary>
    /// Connects and signs in. Success shows in the player's state, which the server sends by itself; <paramref
    /// name="onError"/> gets what else the server answers, and whether the player should be spared it, since a new
    /// token will help.
    /// </summary>
    public void Connect(string serverHost, LoginDto loginData, Action<string, bool> onError)
    {
        metaClient.Connect(
            serverHost,
            () =>
            {
                VantorLog.Log(LogCategory.REMOTE, $"Connect to meta {serverHost} - OK!");
                loginData.Token = metaServerToken.Token;
                remoteCommunication.InvokeEvent(
                    RemoteEventName.login,
                    loginData,
                    reply => TakeLoginReply(reply, onError)
                );
            },
            _ => Clock.Next(Close)
        );
        IsInited = true;
    }

    /// <summary>
    /// Sees to it that there is a token that has not expired. <paramref name="onComplete"/> gets what went wrong, or an
    /// empty text.
    /// </summary>
    public void AsyncUpdateTokenIfNeed(AuthRequestModel request, Action<string> onComplete)
    {
        if (metaServerToken.IsNeedUpdateToken())
            metaServerToken.UpdateToken(
                UriExtension.Combine(hostController.CurrentConnectData.Host.AuthHost, gameConfig.Value.AuthServerPath),
                request,
                onComplete
            );
        else
            onComplete?.Invoke("");
    }

    public void WasKickedByDevice() => _isWasKickedByDevice = true;

    public void Dispose() { }

    static void TakeLoginReply(RemoteModel reply, Action<string, bool> onError)
    {
        if (reply.Error == ServerError.OK)
            return;
        bool isTokenRefused =
            reply.Error
            is ServerError.ERROR_SIGNATURE_KEY_NOT_FOUND
                or ServerError.ERROR_TOKEN_VERIFICATION_FAILED
                or ServerError.ERROR_TOKEN_INVALIDATED
                or ServerError.ERROR_TOKEN_EXPIRED
                or ServerError.ERROR_TOKEN_CLAIM_FAILED;
        onError?.Invoke($"{reply.Error}, ({(reply as AuthorizationCallbackModel)?.ErrorMessage})", isTokenRefused);
    }

    void Close()
    {
        battleClient.Stop(isNormal: true);
        bool isKicked = _isWasKickedByDevice;
        _isWasKickedByDevice = false;
        OnClose?.Invoke(isKicked ? MessagesConst.DISCONNECT_BY_DEVICE : MessagesConst.DISCONNECT_FROM_SERVER, isKicked);
    }
}
