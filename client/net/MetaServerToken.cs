namespace Korvo.Net;

using System.Text;
using Korvo.Engine;
using Korvo.Game.DTO;
using Korvo.Logging;
using Korvo.Protocol;
using Korvo.Remote;
using Korvo.Tools;

/// <summary>
/// The token that admits to the meta server. It is renewed only when somebody asks and it is missing or too old.
/// </summary>
public sealed class MetaServerToken : IInitializable
{
    /// <summary>A request for a token has ended; true when it brought one.</summary>
    public event Action<bool> OnUpdated;

    public string Token { get; private set; }

    /// <summary>Unix seconds; the token is still good in this second.</summary>
    public long TokenExpireTime { get; private set; }
    public string ServerId { get; private set; }
    public string AppId { get; private set; }

    /// <summary>Nobody has answered when a token was last asked for.</summary>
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
    /// Whether the time has passed, by the device's own clock: the server's is not known before the login.
    /// </summary>
    public bool IsTokenExpired(long tokenExpireTime) => tokenExpireTime < TimeTools.GetPlainUnixTime();

    /// <summary>Asks for a new token. <paramref name="onComplete"/> gets what went wrong, or an empty text.</summary>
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
        Lanes.Http.Send(
            call,
            reply =>
            {
                IsServerAway = reply.IsMissing;
                // A refusal says why.
                string error = reply.Status == 400 ? reply.Text : reply.Problem;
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

    /// <summary>Forgets the token, but not the stored one.</summary>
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
