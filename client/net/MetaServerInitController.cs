namespace Korvo.Net;

using Korvo.Const;
using Korvo.Core;
using Korvo.Engine;
using Korvo.Extensions;
using Korvo.Game.DTO;
using Korvo.Logging;
using Korvo.Remote;
using Korvo.Services;
using Korvo.Settings;

/// <summary>Connects to the meta server, signs in, and reports when the connection has ended.</summary>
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
    /// Raised when the connection has ended. The text is a key for the message to the player. The flag is true if the
    /// player has signed in on another device.
    /// </summary>
    public event Action<string, bool> OnClose;

    /// <summary>Whether the client has tried to connect since its start.</summary>
    public bool IsInited { get; private set; }

    /// <summary>Connects and signs in. After a successful login, the server sends the player's state.</summary>
    /// <param name="onError">
    /// Receives the message to the player, with the server's error. The flag is true if a new token will solve the
    /// problem. The message is then not shown.
    /// </param>
    public void Connect(string serverHost, LoginDto loginData, Action<string, bool> onError)
    {
        metaClient.Connect(
            serverHost,
            onOpen: () =>
            {
                VantorLog.Log(LogCategory.REMOTE, $"Connect to meta {serverHost} - OK!");
                loginData.Token = metaServerToken.Token;
                loginData.FirebasePushToken = FirebasePushController.FirebaseToken; // It may have just arrived.
                remoteCommunication.InvokeEvent(
                    RemoteEventName.login,
                    loginData,
                    reply => HandleLoginReply(reply, onError)
                );
            },
            // In the next frame, the last events have been handled. One may be the kick by another device.
            onClose: _ => Clock.NextFrame(Close)
        );
        IsInited = true; // even if the connection fails
    }

    /// <summary>Requests a new token if there is none, or if the current one has expired.</summary>
    /// <param name="onComplete">Receives the error, or an empty text after success.</param>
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

    /// <summary>
    /// Called when the player has signed in on another device. The server then closes this connection.
    /// </summary>
    public void WasKickedByDevice() => _isWasKickedByDevice = true;

    /// <summary>Does nothing: a restart has already closed the connection, without a call to onClose.</summary>
    public void Dispose() { }

    static void HandleLoginReply(RemoteModel reply, Action<string, bool> onError)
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
        string details = (reply as AuthorizationCallbackModel)?.ErrorMessage;
        onError?.Invoke($"{reply.Error}, ({details})", isTokenRefused);
    }

    /// <summary>Reports the end of the connection. Also ends the connection to the battle server.</summary>
    void Close()
    {
        battleClient.Stop(isNormal: true);
        bool isKicked = _isWasKickedByDevice;
        _isWasKickedByDevice = false;
        OnClose?.Invoke(isKicked ? MessagesConst.DISCONNECT_BY_DEVICE : MessagesConst.DISCONNECT_FROM_SERVER, isKicked);
    }
}
