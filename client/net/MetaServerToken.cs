namespace Korvo.Net;

using System.Text;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Logging;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Tools;

/// <summary>The token for signing in to the meta server.</summary>
public sealed class MetaServerToken : IInitializable
{
    /// <summary>Raised after a request for a token. The value is true if the request was successful.</summary>
    public event Action<bool> OnUpdated;

    public string Token { get; private set; }

    /// <summary>The last second in which the token is valid, as a Unix time.</summary>
    public long TokenExpireTime { get; private set; }
    public string ServerId { get; private set; }
    public string AppId { get; private set; }

    /// <summary>Whether the server has not replied to the last request for a token.</summary>
    public bool IsServerAway { get; private set; }

    public void Initialize() => ReadTokenData(TokenHelper.GetToken());

    public bool IsNeedUpdateToken()
    {
        bool isEmpty = string.IsNullOrEmpty(Token);
        bool isExpired = IsTokenExpired(TokenExpireTime);
        VantorLog.Log(LogCategory.REMOTE, $"Is token empty: {isEmpty}; Is token expire: {isExpired}");
        return isEmpty || isExpired;
    }

    /// <summary>
    /// Whether this time has passed. Uses the device's clock, because the server's time is still unknown.
    /// </summary>
    public bool IsTokenExpired(long tokenExpireTime) => tokenExpireTime < TimeTools.GetPlainUnixTime();

    /// <summary>Requests a new token.</summary>
    /// <param name="authServerPath">The complete address.</param>
    /// <param name="onComplete">Receives the error, or an empty text after success.</param>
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
                        TokenHelper.SetToken(reply.Text); // Stores the whole reply, for Initialize.
                    else
                        error = "Incorrect json";
                }
                onComplete?.Invoke(error);
                OnUpdated?.Invoke(error == "");
            }
        );
    }

    /// <summary>
    /// Removes the token from memory. <see cref="TokenHelper.DeleteToken"/> deletes it from the device.
    /// </summary>
    public void ClearToken()
    {
        AppId = null;
        ServerId = null;
        Token = null;
        TokenExpireTime = 0;
    }

    bool ReadTokenData(string json)
    {
        var data = Json.ReadOrNull<AuthTokenData>(json);
        if (string.IsNullOrEmpty(data?.Token))
            return false;

        Token = data.Token;
        TokenExpireTime = data.expiredAt;
        ServerId = data.ServerId;
        AppId = data.AppId;
        Secrets.Add(Token);
        return true;
    }
}
