namespace Korvo.Net;

using System.Text;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Logging;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Tools;

/// <summary>The token for signing in on the meta server. It is renewed only on request.</summary>
public sealed class MetaServerToken : IInitializable
{
    /// <summary>Raised after a request for a token; true if it was successful.</summary>
    public event Action<bool> OnUpdated;

    public string Token { get; private set; }

    /// <summary>In Unix seconds. The token is still valid in this second.</summary>
    public long TokenExpireTime { get; private set; }
    public string ServerId { get; private set; }
    public string AppId { get; private set; }

    /// <summary>Whether the last request for a token got no reply.</summary>
    public bool IsServerAway { get; private set; }

    public void Initialize() => ReadTokenData(TokenHelper.GetToken());

    public bool IsNeedUpdateToken()
    {
        bool isEmpty = string.IsNullOrEmpty(Token);
        bool isExpired = IsTokenExpired(TokenExpireTime);
        VantorLog.Log(LogCategory.REMOTE, $"Is token empty: {isEmpty}; Is token expire: {isExpired}");
        return isEmpty || isExpired;
    }

    /// <summary>Whether the time has passed by the device's clock. The server's is not known yet.</summary>
    public bool IsTokenExpired(long tokenExpireTime) => tokenExpireTime < TimeTools.GetPlainUnixTime();

    /// <summary>Requests a new token.</summary>
    /// <param name="onComplete">Receives the error, or an empty text.</param>
    public void UpdateToken(string authServerPath, AuthRequestModel request, Action<string> onComplete)
    {
        VantorLog.Log(LogCategory.REMOTE, "Get token from server");
        var call = new HttpCall
        {
            Method = "POST",
            Url = authServerPath,
            Body = Encoding.UTF8.GetBytes(Json.Write(request)),
            Timeout = TimeSpan.FromSeconds(30),
        };
        AsyncServices.Http.Send(
            call,
            reply =>
            {
                IsServerAway = reply.HasNoReply;
                // For status 400, the text contains the reason.
                string error = reply.Status == 400 ? reply.Text : reply.ErrorMessage;
                VantorLog.Log(LogCategory.REMOTE, $"Token request result {reply.Status} error: {error}");
                if (error == "")
                {
                    if (ReadTokenData(reply.Text))
                        TokenHelper.SetToken(reply.Text);
                    else
                        error = "Incorrect json";
                }
                onComplete?.Invoke(error);
                OnUpdated?.Invoke(error == "");
            }
        );
    }

    /// <summary>Removes the token from memory. The stored one is kept.</summary>
    public void ClearToken()
    {
        AppId = null;
        ServerId = null;
        Token = null;
        TokenExpireTime = 0;
    }

    bool ReadTokenData(string json)
    {
        if (Json.ReadOrNull<AuthTokenData>(json) is not { Token.Length: > 0 } data)
            return false;
        Token = data.Token;
        TokenExpireTime = data.expiredAt;
        ServerId = data.ServerId;
        AppId = data.AppId;
        Secrets.Add(Token);
        return true;
    }
}
